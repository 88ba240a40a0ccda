import type { StudentSummary } from '#session/students.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';

const MALE = 1;

/** Where one sign must stand for a child whose gender isn't known, it is a girl's. */
export function isBoy({ gender }: StudentSummary): boolean {
  return gender === MALE;
}

export function GenderIcon({ of: child }: { of: StudentSummary }) {
  return isBoy(child) ? (
    <Icon name="ic_male" label={t('Bé trai')} />
  ) : (
    <Icon name="ic_female" label={t('Bé gái')} />
  );
}
