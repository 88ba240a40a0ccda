/*
 * Flips a like on the page at once and then brings the service to the same state, and also lists
 * who likes a message. The state the user wants sits in a draft for the id, and the write runs
 * under a key for the same id. Further taps during a write therefore change only the draft, which
 * the running loop compares again after each request.
 */
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { LoadState } from '#ui/lists/load-state.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { ReactionRow } from '#ui/rows/reaction-row.tsx';
import type { Writing } from '../records';
import { fetchReactions, type Like, putLike } from '../requests';
import { isOwnReply } from '../writer';

/** Likes a message or an answer, or no longer. `show` changes it where it is seen. */
export async function toggleLike(
  app: App,
  { id, isLove }: Writing,
  show: (change: <W extends Writing>(writing: W) => W) => void,
) {
  const wanted = app.drafts.at<boolean>(`like of ${id}`);
  wanted.content = !isLove;
  show((writing) => liked(writing, !isLove));
  app.analytics.log('Tương tác', 'Tin nhắn', 'React');
  const key = `like ${id}`;
  // What is under way goes on until the service has the last word.
  if (app.isWriting(key)) return;
  // What the service is taken to hold. It moves on only after a write went through, so after a
  // failure it still tells what the page must go back to.
  let held = isLove;
  const write = async () => {
    // Two quick taps on an unliked message: the first wants true and writes it, the second sets
    // the draft to false meanwhile. The loop then finds true against false and writes once more.
    while (held !== wanted.content) {
      await writeLike(app, { id, isLove: !held });
      held = !held;
    }
  };
  await app.task(write, { key, changes: ['messages'] });
  // Also where it was read again meanwhile.
  show((writing) => liked(writing, held));
}

async function writeLike({ service, session }: App, like: Like) {
  // Looks for oneself among the reactors. For a like taken back, being absent from them is what
  // counts as written.
  const isWritten = async () => {
    const reactors = await fetchReactions(service, like.id);
    const isLiked = reactors.some(({ CreatorId }) => isOwnReply(session, { creatorId: CreatorId }));
    return isLiked === like.isLove;
  };
  await surely(() => putLike(service, like, session.teacher), isWritten);
}

function liked<W extends Writing>(writing: W, isLove: boolean): W {
  // Without this, showing the same state twice would count twice: 3 becomes 4 on the tap and must
  // stay 4 when the write is done.
  if (writing.isLove === isLove) return writing;
  // A like taken back at a count of 0 stays at 0 and does not become -1.
  const loveCount = Math.max(0, writing.loveCount + (isLove ? 1 : -1));
  return { ...writing, isLove, loveCount };
}

export async function showReactors({ service, layers, analytics }: App, id: string) {
  // The load is not awaited, so that the sheet opens at once and shows its progress.
  const reactors = new Loader(() => fetchReactions(service, id));
  void reactors.load(id);
  analytics.log('Tương tác', 'Tin nhắn', 'Xem danh sách react');
  await openSheet(layers, { title: t('Lượt yêu thích'), stops: [0.4, 0.95] }, () => (
    <LoadState of={reactors}>
      {(rows) => (
        <ul>
          {rows.map((one, index) => (
            <li key={one.StudentMessageReactionId ?? index}>
              <ReactionRow
                fullName={one.CreatorFullName}
                nickname={one.NickName}
                photo={one.LinkAvatar}
                roleName={one.RoleName}
              />
            </li>
          ))}
        </ul>
      )}
    </LoadState>
  ));
}

/** "Bạn và 2 người khác" */
export function reactionCountText({ isLove, loveCount }: Writing): string {
  // Three likes without one's own read "3". With one's own, the user is taken out of the number
  // that follows.
  if (!isLove) return `${loveCount}`;
  return loveCount === 1 ? 'Bạn' : `${t('Bạn và')} ${loveCount - 1} ${t('người khác')}`;
}
