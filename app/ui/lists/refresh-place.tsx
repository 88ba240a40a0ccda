import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Loader } from '#state/loader.ts';
import { LoadState } from './load-state';
import { PullToRefresh } from './pull-to-refresh';

interface RefreshPlaceProps<Subject, Value> {
  of: Loader<Subject, Value>;
  children: (value: Value) => ReactNode;
}

/** Fills its place with one thing that was read, which a pull reads again. Lists have their own. */
export const RefreshPlace = observer(function RefreshPlace<Subject, Value>({
  of: loader,
  children,
}: RefreshPlaceProps<Subject, Value>) {
  return (
    <PullToRefresh onRefresh={() => loader.refresh()} refreshing={loader.state === 'refreshing'}>
      <LoadState of={loader}>{children}</LoadState>
    </PullToRefresh>
  );
}) as <Subject, Value>(props: RefreshPlaceProps<Subject, Value>) => ReactNode;
