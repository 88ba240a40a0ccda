/*
 * Draws a loader's value or what stands in for it. The spinner goes before everything, even a
 * value read earlier; a failure takes the whole place only when there is no value.
 */
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Loader } from '#state/loader.ts';
import { LoadFailure, LoadFailureLine } from '../basics/load-failure';
import { Spinner } from '../basics/spinner';

interface LoadStateProps<Subject, Value> {
  of: Loader<Subject, Value>;
  children: (value: Value) => ReactNode;
}

/** What was read, or a sign of waiting or failure in its place. */
export const LoadState = observer(function LoadState<Subject, Value>({
  of: loader,
  children,
}: LoadStateProps<Subject, Value>) {
  const { value, failed, indicator } = loader;
  const retry = () => void loader.refresh();
  if (indicator.visible) return <Spinner />;
  // Without a failure this is `false`, which React draws as nothing. Null, 0 or an empty list
  // still count as values.
  if (value === undefined) return failed && <LoadFailure onRetry={retry} />;
  return (
    <>
      {failed && <LoadFailureLine onRetry={retry} />}
      {children(value)}
    </>
  );
}) as <Subject, Value>(props: LoadStateProps<Subject, Value>) => ReactNode;
