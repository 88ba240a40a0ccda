/*
 * Shows a translated dialog with a title, a text and one button that closes it; the host's
 * postIsInvalid call loads this module on demand and hands over the layers.
 */
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import type { Layers } from '#ui/layers.ts';
import { openDialog } from '#ui/overlays/dialog.ts';
import css from './invalid-post.module.css';

/** Says that a post which was to be shown is gone. */
export function showInvalidPost(layers: Layers) {
  return openDialog(layers, { title: t('post_invalid_title') }, (close) => (
    <div className={css.content}>
      <p>{t('post_invalid_content')}</p>
      <hr />
      <Button look="text" block onClick={() => close()}>
        {t('close')}
      </Button>
    </div>
  ));
}
