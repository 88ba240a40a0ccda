import { type ComponentProps, useDeferredValue } from 'react';

/** The head of a home is drawn before its cards: a cheap phone takes its time for so many. */
export function HomeCards({ children, ...main }: ComponentProps<'main'>) {
  const isHeadDrawn = useDeferredValue(true, false);
  return <main {...main}>{isHeadDrawn && children}</main>;
}
