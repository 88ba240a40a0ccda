/*
 * Shows a page for searching children's comments by name. One DayComments holds the state: the
 * search bar and, for a whole school, the class field feed it, and the rows are drawn from it.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { ClassField } from '#ui/fields/pick-field.tsx';
import { SearchBar } from '#ui/fields/search-bar.tsx';
import { CommentRows } from '../overview/comment-rows';
import { DayComments } from '../overview/day-comments';
import type { DayArgs } from '../routes';

const SearchPage = observer(({ controller: comments }: { controller: DayComments }) => (
  <>
    <SearchBar onSearch={comments.find} onBack={comments.app.layers.back} />
    {comments.options.forSchool && (
      <ClassField of={comments.classroom} onPick={comments.chooseClass} />
    )}
    <CommentRows comments={comments} />
  </>
));

/**
 * Whether it is for the school is settled when the screen is defined; the arguments arrive with
 * each opening.
 */
const screenOf = (forSchool: boolean) =>
  defineScreen(
    (app, args: DayArgs) => new DayComments(app, args, { forSchool, searches: true }),
    SearchPage,
    { shows: ['comments', 'attendance'] },
  );

export const teacherScreen = screenOf(false);
export const branchScreen = screenOf(true);
