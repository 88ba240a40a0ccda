import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect } from 'react';
import { Spinner } from '../basics/spinner';
import styles from './cover.module.css';

/** Covers the whole screen as long as at least one of those who asked for it needs it. */
export class Cover {
  private users = 0;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get visible() {
    return this.users > 0;
  }

  /** Gives the function that ends it; a second call of that does nothing. */
  show(): () => void {
    this.users++;
    let done = false;
    return () => {
      if (!done) this.release();
      done = true;
    };
  }

  private release() {
    this.users--;
  }
}

export const CoverView = observer(({ cover: { visible } }: { cover: Cover }) => {
  useLayoutEffect(() => {
    // An iPhone's keyboard stays. Words typed while a text is sent would go with its page.
    if (visible) document.querySelector<HTMLElement>('textarea:focus')?.blur();
  }, [visible]);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a tap here leaves the cursor where it is
    <div
      className={styles.cover}
      data-visible={visible || undefined}
      onMouseDown={(event) => event.preventDefault()}
    >
      {visible && <Spinner />}
    </div>
  );
});
