/*
 * Draws the frame that the choices of class and of school share: a bar whose back button closes
 * the layer, and the options below it.
 */
import type { ReactNode } from 'react';
import { AppBar } from '#ui/basics/app-bar.tsx';
import type { Layer } from '#ui/layers.ts';
import styles from './choice-page.module.css';

interface ChoicePageProps {
  title: string;
  page: Layer<unknown>;
  children: ReactNode;
}

export function ChoicePage({ title, page, children }: ChoicePageProps) {
  return (
    <>
      <AppBar title={title} onBack={() => page.close()} line />
      <div className={styles.content}>{children}</div>
    </>
  );
}
