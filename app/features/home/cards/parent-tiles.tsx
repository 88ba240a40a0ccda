/*
 * Draws the three tiles for what parents send, each in its own Counted, so one can be left out or
 * still be loading without touching the others. They come in a fragment without a wrapper, which
 * lets the caller's grid place them directly. Summary functions turn the figures into what a tile
 * shows, and they run only when there are figures.
 */
import type { DayHome } from '../day-home';
import { leaveTile, medicineTile, messagesTile } from '../figures/summaries';
import { Counted } from './counted';
import { Tile } from './tile';

interface ParentTilesProps {
  home: DayHome;
  /**
   * Passed on to all three tiles; left out, they take the pale look.
   */
  solid?: boolean;
  /** What a message without an answer is called. */
  unanswered: string;
}

/** What parents send: requests for leave, medicine, messages. */
export function ParentTiles({ home, solid, unanswered }: ParentTilesProps) {
  return (
    <>
      <Counted of={home.dashboard} figure="leave">
        {(stats) => (
          <Tile
            solid={solid}
            about="leave"
            title="Đơn xin nghỉ"
            figures={stats && leaveTile(stats)}
            onOpen={() => home.openLeave()}
          />
        )}
      </Counted>
      <Counted of={home.dashboard} figure="medicine">
        {(stats) => (
          <Tile
            solid={solid}
            about="medicine"
            title="Dặn thuốc"
            figures={stats && medicineTile(stats)}
            onOpen={() => home.openMedicine()}
          />
        )}
      </Counted>
      <Counted of={home.dashboard} figure="messages">
        {(stats) => (
          <Tile
            solid={solid}
            about="messages"
            title="Tin nhắn"
            figures={stats && messagesTile(stats, unanswered)}
            onOpen={() => home.openMessages()}
          />
        )}
      </Counted>
    </>
  );
}
