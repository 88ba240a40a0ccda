import { makeAutoObservable, observableRef } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { Icon } from '../icons/icon';
import type { IconName } from '../icons/icons';
import styles from './toasts.module.css';

export type ToastKind = 'success' | 'warning' | 'error' | 'info';

interface Toast {
  id: number;
  kind: ToastKind;
  text: string;
  /** What it tells of, as long as there may be news of it. */
  about?: string | undefined;
}

interface NetworkNotice {
  text: string;
  showHelp: () => void;
}

const icons: Record<ToastKind, IconName> = {
  success: 'ic_success',
  warning: 'ic_warning',
  error: 'ic_error',
  info: 'ic_info',
};

const TOAST_TIME = 3000;
const FADE = 350;
const NOTICE_TIME = 16_000;

/**
 * Short messages at the top of the screen, one at a time. An error takes the place of the one that
 * is showing; any other is dropped meanwhile.
 */
export class Toasts {
  toast: Toast | undefined = undefined;
  /** Stands beside the toasts and follows rules of its own. */
  notice: NetworkNotice | undefined = undefined;
  /** How far down the screen they reach; 0 while nothing shows. */
  bottom = 0;
  #lastId = 0;
  #fadesAt = 0;
  #toastTimer: ReturnType<typeof setTimeout> | undefined;
  #noticeTimer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    makeAutoObservable(this, { toast: observableRef, notice: observableRef }, { autoBind: true });
  }

  show(kind: ToastKind, text: string, about?: string) {
    if (this.toast && Date.now() < this.#fadesAt && kind !== 'error') return;
    this.toast = { id: ++this.#lastId, kind, text, about };
    this.#fadesAt = Date.now() + TOAST_TIME;
    clearTimeout(this.#toastTimer);
    this.#toastTimer = setTimeout(this.close, TOAST_TIME + FADE);
  }

  close() {
    clearTimeout(this.#toastTimer);
    this.toast = undefined;
  }

  /** A message of what is tried once more would keep out the next one, and contradict it. */
  closeAbout(about: string) {
    if (this.toast?.about === about) this.close();
  }

  showNetworkNotice(text: string, showHelp: () => void) {
    this.notice = { text, showHelp };
    clearTimeout(this.#noticeTimer);
    this.#noticeTimer = setTimeout(this.closeNotice, NOTICE_TIME);
  }

  closeNotice() {
    clearTimeout(this.#noticeTimer);
    this.notice = undefined;
  }

  reachTo(bottom: number) {
    this.bottom = bottom;
  }
}

export const ToastsView = observer(({ toasts }: { toasts: Toasts }) => {
  const { toast, notice } = toasts;
  const place = useRef<HTMLDivElement>(null);

  useEffect(() => {
    const { current } = place;
    if (!current) return;
    const observer = new ResizeObserver(() => {
      const { offsetTop, offsetHeight } = current;
      toasts.reachTo(offsetHeight && offsetTop + offsetHeight);
    });
    observer.observe(current);
    return () => observer.disconnect();
  }, [toasts]);

  return (
    // Stays in the page, so that screen readers notice what comes into it.
    <div ref={place} className={styles.place} aria-live="polite">
      {notice && <NoticeView key={notice.text} notice={notice} onClose={toasts.closeNotice} />}
      {toast && (
        <button
          key={toast.id}
          type="button"
          className={styles.toast}
          data-kind={toast.kind}
          // The field in which the user types keeps the focus, and the keyboard stays.
          onMouseDown={(event) => event.preventDefault()}
          onClick={toasts.close}
        >
          <Icon name={icons[toast.kind]} />
          <span className={styles.text}>{toast.text}</span>
          <Icon name="ic_cancel" />
        </button>
      )}
    </div>
  );
});

const SWIPE = 24;

/** A swipe upwards takes it away. */
function NoticeView({ notice, onClose }: { notice: NetworkNotice; onClose: () => void }) {
  const touchedAt = useRef(0);
  return (
    <div
      className={styles.notice}
      onPointerDown={(event) => {
        touchedAt.current = event.clientY;
      }}
      onPointerMove={(event) => {
        if (event.buttons && touchedAt.current - event.clientY > SWIPE) onClose();
      }}
    >
      <Icon name="ic_disconnect_internet" />
      <div>
        <p className={styles.title}>Lỗi kết nối mạng</p>
        <p>{notice.text}</p>
        <button
          type="button"
          className={styles.help}
          onClick={() => {
            onClose();
            notice.showHelp();
          }}
        >
          Tham khảo hướng dẫn
          <Icon name="ic_navigate_next_round" size={16} />
        </button>
      </div>
    </div>
  );
}
