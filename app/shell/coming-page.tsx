import { AppBar } from '#ui/basics/app-bar.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { defineScreen } from './screen';

/** Stands for a screen that this version of the app does not have yet. */
export const screen = defineScreen(
  (app, _args, page) => ({ isFirst: app.navigator.pages.length === 1, close: () => page.close() }),
  ({ controller }) => (
    <>
      <AppBar title="Sắp ra mắt" onBack={controller.isFirst ? undefined : controller.close} />
      <EmptyState title="Tính năng này chưa có trong phiên bản này" />
    </>
  ),
);
