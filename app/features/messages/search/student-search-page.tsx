/*
 * Lets the teacher pick one child by name, either to see its messages or to write to it. Typed
 * text goes to `StudentSearch`, whose `found` narrows the loaded children; the pages observe it
 * and render again. A tap closes the page with the child as its result, which is how the caller
 * gets it. Both pages share `Students` and differ in what stands above it. The methods of the
 * controller are handed over without their object, which works because it binds them itself.
 */
import { observer } from 'mobx-react-lite';
import type { StudentSummary } from '#session/students.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { SearchBar } from '#ui/fields/search-bar.tsx';
import { SearchField } from '#ui/fields/search-field.tsx';
import type { Layer } from '#ui/layers.ts';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { ChildRow } from '#ui/rows/child-row.tsx';
import type { Look } from '../routes';
import { inWholeSchool, StudentSearch, type StudentSearchArgs } from './student-search';
import styles from './student-search-page.module.css';

interface PageProps {
  controller: StudentSearch;
}

/** Whose messages one wants to see. */
const SearchPage = observer(({ controller }: PageProps) => (
  <>
    <SearchBar delay={0} onSearch={controller.search} onBack={controller.app.layers.back} />
    {controller.searchText && controller.found.length > 0 && (
      <p className={styles.count}>{t('search_result_count', { count: controller.found.length })}</p>
    )}
    <Students
      controller={controller}
      nobody={`${t('no_result_for_keyword')}"${controller.searchText}"`}
    />
  </>
));

/** To whom a new message goes. */
const RecipientPage = observer(({ controller, look }: PageProps & { look: Look }) => (
  <>
    {look === 'classic' ? (
      <AppBar
        title={t('reminder_title')}
        picture={
          <Button look="text" size="small" onClick={controller.app.layers.back}>
            {t('cancel')}
          </Button>
        }
        line
      />
    ) : (
      <AppBar title={t('reminder_title_new')} onBack={controller.app.layers.back} line />
    )}
    <div className={styles.recipient}>
      <span>{t('send_to')}</span>
      <SearchField
        hint={t('enter_name_nickname')}
        delay={0}
        onSearch={controller.search}
        autoFocus
      />
    </div>
    <Students controller={controller} nobody={t('no_result')} />
  </>
));

/** `nobody` says that no child has the name. */
const Students = observer(({ controller, nobody }: PageProps & { nobody: string }) => {
  // Loading state comes from `students` and the rows from `found`, so a search filters what is
  // there without another request. An empty list has two meanings: with a search text no name
  // fits, without one there are no children at all.
  const { students, found, searchText, page } = controller;
  return (
    <RefreshList
      from={students}
      rows={found}
      keyOf={({ studentId }) => studentId}
      about={searchText}
      empty={searchText ? <EmptyState picture="ic_search_empty" title={nobody} /> : <EmptyState />}
      cards
    >
      {(student) => (
        <ChildRow
          fullName={student.fullName}
          nickname={student.nickName}
          photo={student.avatarUrl}
          className={controller.isWholeSchool ? student.className : undefined}
          onClick={() => page.close(student)}
        />
      )}
    </RefreshList>
  );
});

/**
 * Searches the class in the arguments or, where none is given, the class of the session.
 */
export const searchScreen = defineScreen(
  (app, args: StudentSearchArgs, page: Layer<StudentSummary>) => new StudentSearch(app, args, page),
  SearchPage,
);

/**
 * Ignores its arguments and searches the whole school, so each row also shows the class of the
 * child.
 */
export const schoolSearchScreen = defineScreen(
  (app, _args: object, page: Layer<StudentSummary>) => new StudentSearch(app, inWholeSchool, page),
  SearchPage,
);

/**
 * Runs once for each look while the module loads. A page component made during a render would be a
 * new type each time, and React would mount it afresh and lose what was typed in the field.
 */
const recipientScreenOf = (look: Look) =>
  defineScreen(
    (app, args: StudentSearchArgs, page: Layer<StudentSummary>) =>
      new StudentSearch(app, args, page),
    ({ controller }: PageProps) => <RecipientPage controller={controller} look={look} />,
  );

export const classicRecipientScreen = recipientScreenOf('classic');
export const newerRecipientScreen = recipientScreenOf('newer');
