import { type KeyboardEvent, useEffect, useRef } from 'react';
import { t } from '#text/translate.ts';
import { Button } from '../basics/button';
import { IconButton } from '../basics/icon-button';
import { GrowingText } from '../fields/growing-text';
import type { Photo } from '../pictures/photo-address';
import { Picture } from '../pictures/picture';
import styles from './reply-box.module.css';

const QUICK_REPLIES = [
  'Cô nhận thông tin mẹ nhé.',
  'Cô nắm thông tin rồi, mẹ yên tâm nhé.',
  'Cô sẽ chú ý mẹ nhé.',
];

const LONGEST = 1000;

interface ReplyBoxProps {
  /** Text and photo are the caller's, so that they outlive the box and a failed sending. */
  text: string;
  onText: (text: string) => void;
  photo: Photo | undefined;
  onAddPhoto: () => void;
  onRemovePhoto: () => void;
  /** Called only with something to send. */
  onSend: () => void;
  /** The name of who is answered, when it is one particular reply. */
  answering?: string | undefined;
  /** What is written is a reply of her own, sent before. */
  editing?: boolean;
  /** Leaves answering or editing. */
  onCancel?: () => void;
  /** One of the ready replies was tapped. */
  onQuickReply?: () => void;
  onFocus?: () => void;
  /** Puts the cursor into the text: a new object each time. */
  focus?: object | undefined;
  hint?: string;
}

/** The bar below a conversation, in which the next reply is written. */
export function ReplyBox({
  text,
  onText,
  photo,
  onAddPhoto,
  onRemovePhoto,
  onSend,
  answering,
  editing = false,
  onCancel,
  onQuickReply,
  onFocus,
  focus,
  hint = t('write_a_reply'),
}: ReplyBoxProps) {
  const field = useRef<HTMLTextAreaElement>(null);
  useEffect(() => {
    if (focus) field.current?.focus();
  }, [focus]);
  const canSend = text.trim() !== '' || photo !== undefined;

  const send = () => {
    if (!canSend) return;
    field.current?.blur();
    onSend();
  };

  const sendOnEnter = (event: KeyboardEvent) => {
    // While a letter is being put together, the key belongs to the keyboard's own choice.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    event.preventDefault();
    send();
  };

  return (
    // A tap on a button leaves the focus, and so the keyboard, where it is.
    <section
      className={styles.box}
      aria-label={hint}
      onMouseDown={(event) => event.target !== field.current && event.preventDefault()}
    >
      <div className={styles.quick} data-fields>
        <ul>
          {QUICK_REPLIES.map((reply) => (
            <li key={reply}>
              <button
                type="button"
                onClick={() => {
                  onText(withQuickReply(text, reply));
                  onQuickReply?.();
                }}
              >
                {reply}
              </button>
            </li>
          ))}
        </ul>
      </div>
      {photo !== undefined && (
        <div className={styles.photo}>
          <Picture photo={photo} alt="Ảnh đính kèm" />
          <IconButton
            icon="ic_reminder_response_remove"
            label="Xóa ảnh"
            className={styles.remove}
            onClick={onRemovePhoto}
          />
        </div>
      )}
      {(answering !== undefined || editing) && (
        <p className={styles.about} role="status">
          <span>
            {answering === undefined ? (
              'Đang chỉnh sửa'
            ) : (
              <>
                Đang phản hồi <strong>{answering}</strong>
              </>
            )}
          </span>
          <Button look="text" size="small" onClick={onCancel}>
            {t('cancel')}
          </Button>
        </p>
      )}
      <div className={styles.line}>
        <IconButton icon="ic_camera_2" label="Thêm ảnh" onClick={onAddPhoto} />
        <GrowingText
          ref={field}
          className={styles.field}
          aria-label={hint}
          placeholder={hint}
          enterKeyHint="send"
          maxLength={LONGEST}
          value={text}
          onChange={onText}
          onKeyDown={sendOnEnter}
          onFocus={onFocus}
        />
        <IconButton
          icon="ic_reminder_response_send"
          label="Gửi"
          className={styles.send}
          disabled={!canSend}
          onClick={send}
        />
      </div>
    </section>
  );
}

/** It takes the place of another ready reply, and stands behind what was typed. */
function withQuickReply(text: string, reply: string): string {
  const before = QUICK_REPLIES.find((other) => text.endsWith(other)) ?? '';
  const typed = text.slice(0, text.length - before.length).trimEnd();
  return [typed, reply].filter(Boolean).join(' ').slice(0, LONGEST);
}
