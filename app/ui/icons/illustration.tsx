import type { IllustrationName } from './illustration-names';

const drawings = import.meta.glob<string>('./illustrations/*.svg', {
  eager: true,
  query: '?url',
  import: 'default',
});

interface IllustrationProps {
  name: IllustrationName;
  className?: string;
}

/** A drawing that says nothing which the text beside it doesn't say. */
export function Illustration({ name, className }: IllustrationProps) {
  return <img src={drawings[`./illustrations/${name}.svg`]} alt="" className={className} />;
}
