/*
 * Draws a member of the family in one of two forms, chosen by whether onOpen is given. With it the
 * card is low, leaves out the labels of its facts and gets a button for the contacts; without it
 * the card has labels and no button.
 */
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { Fact } from './fact';
import { PhoneLink } from './phone-link';
import type { Relative } from './records';
import styles from './relative-card.module.css';

interface RelativeCardProps {
  relative: Relative;
  /** Leads to the page from which the phone takes over the number; such a card is a low one. */
  onOpen?: () => void;
}

/** Whom to call about a child. */
export function RelativeCard({ relative, onOpen }: RelativeCardProps) {
  const { fullName, relation, isFather, phoneNumber, dateOfBirth } = relative;
  // Stands in for a missing birthday as well as a missing number, with other words in each form.
  const unknown = t(onOpen ? 'Chưa có thông tin' : 'not_found_info');
  // Picture and tone know two cases only: whoever is not marked as father gets ic_mother, whatever
  // the relation says in words. The tag itself is left out when there is no relation.
  return (
    <Card className={onOpen ? styles.low : styles.card}>
      <header className={styles.head}>
        <Illustration name={isFather ? 'ic_father' : 'ic_mother'} className={styles.picture} />
        <h3>{fullName}</h3>
        {relation && <Tag tone={isFather ? 'leave' : 'no-leave'}>{relation}</Tag>}
        {onOpen && (
          <IconButton icon="ic_add_contact" label={t('Danh bạ phụ huynh')} onClick={onOpen} />
        )}
      </header>
      <div className={styles.facts}>
        <Fact icon="ic_calendar" label={onOpen ? undefined : t('birthday')}>
          {formatDate(dateOfBirth) || unknown}
        </Fact>
        <Fact icon="ic_call" label={onOpen ? undefined : t('phone_number')}>
          {phoneNumber ? <PhoneLink number={phoneNumber} /> : unknown}
        </Fact>
      </div>
    </Card>
  );
}
