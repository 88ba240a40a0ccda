import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { SearchField } from '#ui/fields/search-field.tsx';
import { CommentRows } from '../overview/comment-rows';
import { DayComments } from '../overview/day-comments';
import { ClassChoice } from '../overview/overview-page';
import type { DayArgs } from '../routes';
import styles from './search-page.module.css';

const SearchPage = observer(({ controller: comments }: { controller: DayComments }) => (
  <>
    <header className={styles.bar}>
      <IconButton icon="ArrowLeft" label={t('Quay lại')} onClick={comments.app.layers.back} />
      <SearchField hint={t('enter_name_nickname')} onSearch={comments.find} autoFocus />
    </header>
    <ClassChoice controller={comments} />
    {(comments.searched || comments.notice) && <CommentRows comments={comments} />}
  </>
));

const screenOf = (forSchool: boolean) =>
  defineScreen(
    (app, args: DayArgs) => new DayComments(app, args, { forSchool, searches: true }),
    SearchPage,
    { shows: ['comments', 'attendance'] },
  );

export const teacherScreen = screenOf(false);
export const branchScreen = screenOf(true);
