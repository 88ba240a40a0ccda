import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { SearchBar } from '#ui/fields/search-bar.tsx';
import { CommentRows } from '../overview/comment-rows';
import { DayComments } from '../overview/day-comments';
import { ClassChoice } from '../overview/overview-page';
import type { DayArgs } from '../routes';

const SearchPage = observer(({ controller: comments }: { controller: DayComments }) => (
  <>
    <SearchBar onSearch={comments.find} onBack={comments.app.layers.back} />
    <ClassChoice controller={comments} />
    <CommentRows comments={comments} />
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
