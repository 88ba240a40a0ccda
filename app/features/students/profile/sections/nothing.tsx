import { EmptyState } from '#ui/basics/empty-state.tsx';

/** Stands right below the tabs: the middle of the place is often out of sight. */
export function Nothing({ message }: { message: string }) {
  return (
    <div>
      <EmptyState message={message} />
    </div>
  );
}
