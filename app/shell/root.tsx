/*
 * Draws the open layers in stack order, each in an error boundary of its own, so one that breaks
 * goes alone.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { Boundary } from '#ui/basics/boundary.tsx';
import { CoverView } from '#ui/overlays/cover.tsx';
import { ToastsView } from '#ui/overlays/toasts.tsx';

/** All that is open, with toasts and the loading overlay above it. */
export const Root = observer(({ app }: { app: App }) => (
  <>
    {app.layers.stack.map(({ id, content, close, remove }) => {
      const giveUp = (error: unknown) => {
        // A closed layer normally stays until it has slid out; a broken one can't draw that, so it
        // is removed at once.
        close();
        remove();
        app.tellFailure(error);
      };
      return (
        <Boundary key={id} instead={() => null} onError={giveUp}>
          {content}
        </Boundary>
      );
    })}
    <CoverView cover={app.cover} />
    <ToastsView toasts={app.toasts} />
  </>
));
