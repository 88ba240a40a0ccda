/*
 * Puts the attendance tile and the tiles about parents into one grid. The tile is rendered without
 * figures as long as Counted hands over no stats, and its tap opens attendance for the default
 * direction, attended.
 */
import { Counted } from '../cards/counted';
import { ParentTiles } from '../cards/parent-tiles';
import pairs from '../cards/parts/pairs.module.css';
import { Tile } from '../cards/tile';
import { attendanceTile } from '../figures/summaries';
import type { NewerHome } from './newer-home';

/** How the day stands. */
export function OverviewTiles({ home }: { home: NewerHome }) {
  return (
    <div className={pairs.grid}>
      <Counted of={home.dashboard} figure="attendance">
        {(stats) => (
          <Tile
            solid
            about="attendance"
            title="Điểm danh đến"
            figures={stats && attendanceTile(stats)}
            onOpen={() => home.openAttendance()}
          />
        )}
      </Counted>
      <ParentTiles home={home} solid unanswered="chưa phản hồi" />
    </div>
  );
}
