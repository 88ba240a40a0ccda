import { EmptyState } from '#ui/basics/empty-state.tsx';
import { defineScreen } from './screen';

/** The host application lays its own news feed over this tab; alone, the app has none. */
export const screen = defineScreen(
  () => ({}),
  () => <EmptyState title="Bảng tin hiển thị trong ứng dụng của trường" />,
);
