/*
 * Shows the text that `othersText` gives for a measure, with the measure's name before it and its
 * unit behind. An empty text is passed on as it is, so that name and unit never stand alone.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { SavedValue } from '#ui/fields/saved-value.tsx';
import type { ChildValues } from './child-values';
import type { Measure } from './records';
import { units } from './units';

interface OthersValueProps {
  values: ChildValues;
  measure: Measure;
}

/** What a colleague has measured, where another value was typed. */
export const OthersValue = observer(({ values, measure }: OthersValueProps) => {
  const text = values.othersText(measure);
  return <SavedValue value={text && `${t(measure)} ${text} ${units[measure]}`} />;
});
