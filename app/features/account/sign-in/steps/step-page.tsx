import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import css from './step-page.module.css';

interface StepPageProps {
  /** Stands in a bar on top. Without it the logo does, and the way back is at the end. */
  title?: string;
  onBack: () => void;
  children: ReactNode;
}

/** One step on the way in. */
export function StepPage({ title, onBack, children }: StepPageProps) {
  return (
    <>
      {title && <AppBar title={title} onBack={onBack} line />}
      <main className={css.page}>
        {!title && <Illustration name="ic_logo_banner" className={css.logo} />}
        {children}
        {!title && (
          <Button look="text" onClick={onBack}>
            {t('Quay lại đăng nhập')}
          </Button>
        )}
      </main>
    </>
  );
}
