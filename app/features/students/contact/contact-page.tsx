/*
 * Shows one relative of a child and the ways to reach them: a message, a call, or an entry in the
 * phone's contacts. The screen's factory bundles the app, the child and the relative into one
 * controller, which the page hands on unchanged to `nameInContacts` and `vCard`. The heading and
 * the saved contact therefore carry the same name.
 */
import type { App } from '#app.ts';
import { offerContact } from '#platform/downloads.ts';
import { defineScreen } from '#shell/screen.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Card } from '#ui/basics/card.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { areas, type ChildFacts } from '../areas';
import { callAddress, PhoneLink } from '../phone-link';
import type { Relative } from '../records';
import styles from './contact-page.module.css';
import { nameInContacts, vCard } from './vcard';

export interface ContactArgs {
  child: ChildFacts;
  relative: Relative;
}

/**
 * Extends the arguments so that the controller itself can be passed wherever `ContactArgs` is
 * wanted.
 */
interface Contact extends ContactArgs {
  app: App;
}

function ContactPage({ controller }: { controller: Contact }) {
  const { app, child, relative } = controller;
  const { phoneNumber, dateOfBirth } = relative;
  // The route depends on the area: `classic` opens `/reminderListPost`, the other two
  // `/reminderListPostV2`. The child goes along, not the relative.
  const write = () =>
    app.navigator.open(areas[app.area].profile.messages, { argumentStudent: child });
  // Pairs of label and value. A value that is undefined or empty turns into '-' when rendered, so
  // a relative without a number gets '-' here and also loses the call and save buttons, while the
  // message button stays. Labels serve as React keys and must differ from each other.
  const rows = [
    [t('Di động'), phoneNumber && <PhoneLink number={phoneNumber} />],
    // The service knows none of parents.
    [t('Email'), undefined],
    [t('Ngày sinh'), formatDate(dateOfBirth)],
    [t('Địa chỉ'), child.address],
  ] as const;
  return (
    <>
      <AppBar title={t('Danh bạ phụ huynh')} onBack={app.layers.back} />
      <main className={styles.page}>
        <Avatar photo={undefined} size={90} instead="img_student" />
        <h2>{nameInContacts(controller)}</h2>
        <nav className={styles.actions}>
          <button type="button" onClick={write}>
            <Icon name="ic_message_contact" size={36} />
            Trao đổi
          </button>
          {phoneNumber && (
            <>
              <a href={callAddress(phoneNumber)}>
                <Icon name="ic_phone_contact" size={36} />
                Gọi điện
              </a>
              <button
                type="button"
                onClick={() => offerContact(vCard(controller), relative.fullName)}
              >
                <Icon name="ic_add_contact" size={36} />
                {t('Thêm danh bạ')}
              </button>
            </>
          )}
        </nav>
        <Card>
          <dl className={styles.rows}>
            {rows.map(([label, value]) => (
              <div key={label}>
                <dt>{label}</dt>
                <dd>{value || '-'}</dd>
              </div>
            ))}
          </dl>
        </Card>
      </main>
    </>
  );
}

/** One parent of a child, to be written to, called, and taken over into the phone's contacts. */
export const screen = defineScreen(
  (app, { child, relative }: ContactArgs): Contact => ({ app, child, relative }),
  ContactPage,
);
