/*
 * Shows the dialog that asks for agreement to one or two documents, with a link to each. The names
 * appear in the title, as links and in the sentence on consent. The promise it returns gives true
 * when the button is pressed.
 */
import { Fragment } from 'react';
import type { App } from '#app.ts';
import { Button } from '#ui/basics/button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { openDialog } from '#ui/overlays/dialog.ts';
import type { PendingDocument } from './agreements';
import styles from './ask-for-agreement.module.css';

/** Only its button closes the dialog. */
export function askForAgreement({ layers }: App, documents: PendingDocument[]) {
  // Two names are joined by the Vietnamese "and"; a single one stands alone.
  const names = documents.map(({ name }) => name).join(' và ');
  const title = `Xác nhận ${names} dành cho người dùng`;
  // Both settings are needed to hold the dialog open: dismissible rules out dismissing it, and
  // mayClose refuses when asked, as on going back.
  const options = { label: title, dismissible: false, mayClose: () => false };
  // The links open in a new tab, so reading a document leaves the question standing. A document
  // without an address still shows its name, but as an anchor that leads nowhere.
  return openDialog<boolean>(layers, options, (close) => (
    <div className={styles.question}>
      <span className={styles.sign}>
        <Icon name="ic_term_privacy" size={64} />
      </span>
      <h2 className={styles.title}>{title}</h2>
      <p>
        Theo quy định của pháp luật Việt Nam, TAVO cập nhật{' '}
        {documents.map(({ name, address }, index) => (
          <Fragment key={name}>
            {index > 0 && ' và '}
            <a href={address} target="_blank" rel="noreferrer" className={styles.link}>
              {name}
            </a>
          </Fragment>
        ))}{' '}
        dành cho người dùng của sản phẩm TAVO OVAN.
      </p>
      <p>
        Bằng việc nhấn Xác nhận, Quý khách đã đồng ý với các điều khoản trong {names} của chúng tôi.
      </p>
      <Button size="large" onClick={() => close(true)}>
        Xác nhận
      </Button>
    </div>
  ));
}
