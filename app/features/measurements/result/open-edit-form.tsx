/*
 * Opens the value form in a sheet and waits for it to close.
 */
import type { App } from '#app.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import type { ChildValues } from '../child-values';
import { ValueForm } from './value-form';

/** Corrects what was measured; true when that is saved. */
export async function openEditForm(app: App, values: ChildValues): Promise<boolean> {
  const sheet = { title: 'Kết quả cân đo' };
  const isSaved = await openSheet<boolean>(app.layers, sheet, (close) => (
    <ValueForm app={app} values={values} confirm={t('save')} onSaved={() => close(true)}>
      <Button look="text" block onClick={() => close()}>
        {t('Hủy')}
      </Button>
    </ValueForm>
  ));
  // Cancelling closes without a value, so `isSaved` is undefined. What was typed is then dropped,
  // or a later form would start with it.
  if (!isSaved) values.forget();
  return isSaved ?? false;
}
