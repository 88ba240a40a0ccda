import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import type { App } from '#app.ts';
import { CoverView } from '#ui/overlays/cover.tsx';
import { ToastsView } from '#ui/overlays/toasts.tsx';

/** All that is open, with toasts and the loading overlay above it. */
export const Root = observer(({ app }: { app: App }) => (
  <>
    {app.layers.stack.map(({ id, content }) => (
      <Fragment key={id}>{content}</Fragment>
    ))}
    <CoverView cover={app.cover} />
    <ToastsView toasts={app.toasts} />
  </>
));
