/*
 * Lists the child's relatives and the two addresses from the loaded profile.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { Fact } from '../../fact';
import { RelativeCard } from '../../relative-card';
import styles from './section.module.css';
import type { SectionProps } from './sections';

/**
 * Reads `record.profile` and not `record.child`, so it waits for the full record instead of
 * showing the summary with empty addresses. No request of its own is needed, since ChildRecord
 * asks for the profile whatever the section. The cards get no `onOpen` here, unlike those in the
 * header.
 */
export const Contacts = observer(({ record }: SectionProps) => (
  <div className={styles.section}>
    <LoadState of={record.profile}>
      {({ family, permanentAddress, address }) => (
        <>
          {family.map((relative, index) => (
            <RelativeCard key={index} relative={relative} />
          ))}
          <Card className={styles.card}>
            <h3>{t('address')}</h3>
            <Fact icon="Location" label={t('permanent_address')}>
              {permanentAddress}
            </Fact>
            <Fact icon="Location" label={t('temporary_residence_address')}>
              {address}
            </Fact>
          </Card>
        </>
      )}
    </LoadState>
  </div>
));
