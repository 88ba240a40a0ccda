import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import { Button } from '../basics/button';
import type { Layers } from '../layers';
import styles from './confirm.module.css';
import { openDialog } from './dialog';

interface Question {
  picture?: ReactNode;
  title: string;
  message?: ReactNode;
  yes?: string;
  no?: string;
}

/** Asks for a yes. Leaving the dialog in any other way means no. */
export async function confirm(layers: Layers, question: Question): Promise<boolean> {
  return (await ask(layers, question)) === true;
}

/** Asks for a yes or a no; nothing when the dialog is left without either. */
export function ask(
  layers: Layers,
  { message, yes = t('Đồng ý'), no = t('Không'), ...dialog }: Question,
): Promise<boolean | undefined> {
  return openDialog<boolean>(layers, dialog, (close) => (
    <>
      {message && <div className={styles.message}>{message}</div>}
      <div className={styles.answers}>
        <Button look="secondary" onClick={() => close(false)}>
          {no}
        </Button>
        <Button onClick={() => close(true)}>{yes}</Button>
      </div>
    </>
  ));
}
