import { Counted } from '../cards/counted';
import pairs from '../cards/parts/pairs.module.css';
import { Tile } from '../cards/tile';
import { attendanceTile, leaveTile, medicineTile, messagesTile } from '../figures/summaries';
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
            title={'Điểm \ndanh đến'}
            figures={stats && attendanceTile(stats)}
            onOpen={() => home.openAttendance()}
          />
        )}
      </Counted>
      <Counted of={home.dashboard} figure="leave">
        {(stats) => (
          <Tile
            solid
            about="leave"
            title={'Đơn \nxin nghỉ'}
            figures={stats && leaveTile(stats)}
            onOpen={() => home.openLeave()}
          />
        )}
      </Counted>
      <Counted of={home.dashboard} figure="medicine">
        {(stats) => (
          <Tile
            solid
            about="medicine"
            title={'Dặn \nthuốc'}
            figures={stats && medicineTile(stats)}
            onOpen={() => home.openMedicine()}
          />
        )}
      </Counted>
      <Counted of={home.dashboard} figure="messages">
        {(stats) => (
          <Tile
            solid
            about="messages"
            title={'Tin \nnhắn'}
            figures={stats && messagesTile(stats, 'chưa phản hồi')}
            onOpen={() => home.openMessages()}
          />
        )}
      </Counted>
    </div>
  );
}
