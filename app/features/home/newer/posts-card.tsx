/*
 * Shows the number of posts and the reactions to them in two rows that both lead to the newsfeed.
 */
import { t } from '#text/translate.ts';
import { Counted } from '../cards/counted';
import { InfoRow } from '../cards/info-row';
import { TitledCard } from '../cards/titled-card';
import { postTexts } from '../figures/summaries';
import type { NewerHome } from './newer-home';

export function PostsCard({ home }: { home: NewerHome }) {
  const openNewsfeed = () => home.openNewsfeed();
  return (
    <Counted of={home.dashboard} figure="posts">
      {(stats) => {
        const texts = stats && postTexts(stats);
        // A count of exactly 0 hides the card. Without stats texts is undefined, which differs
        // from 0, so the card stands with empty rows until it is known that there are no posts.
        return (
          texts?.posts !== 0 && (
            <TitledCard title={t('Ảnh hoạt động')} icon="ic_dashboard_activities_icon">
              <InfoRow
                icon="ic_teacher_post"
                label="Số lượng"
                text={texts?.amount}
                onOpen={openNewsfeed}
              />
              <InfoRow
                icon="ic_parent_interact"
                label="Tương tác"
                text={texts?.reactions}
                onOpen={openNewsfeed}
              />
            </TitledCard>
          )
        );
      }}
    </Counted>
  );
}
