/*
 * Reads the children of some groups page by page and turns the loaded rows into lines for the
 * screen. Each page asks the service once per status and joins the replies in the order of the
 * statuses. `lines` is derived from the rows and the folded groups, so `receive` only has to
 * change a status for a child to move to another group or leave the list.
 */
import { makeAutoObservable } from 'mobx';
import type { Service } from '#service/service.ts';
import { PagedList } from '#state/paged-list.ts';
import type { CommentListStudent } from '../records';
import { type CommentQuery, fetchCommentsByStatus } from '../requests';
import type { Sent } from '../routes';
import type { CommentGroup } from './tabs';

/** The head of a group. */
export interface GroupLine {
  group: CommentGroup;
  count: number;
  open: boolean;
}

/** The children of some groups. */
export class CommentList {
  readonly children: PagedList<CommentQuery, CommentListStudent>;
  private folded: readonly CommentGroup[] = [];

  constructor(
    service: Service,
    private readonly groups: readonly CommentGroup[],
    take: number,
  ) {
    const statuses = groups.flatMap((group) => group.statuses);
    this.children = new PagedList({
      read: async (query, page, signal) => {
        const lists = statuses.map((status) =>
          fetchCommentsByStatus(service, query, status, page, signal),
        );
        return (await Promise.all(lists)).flat();
      },
      key: ({ studentId }) => studentId,
      take,
      // A child whose status has left these groups stays among the rows but no longer counts: with
      // 3 of 20 commented, 17 do.
      counted: (child) => this.#holds(child),
    });
    // With `deep: false` the group objects stay themselves, which `folded` relies on when it
    // compares them by identity.
    makeAutoObservable(this, { children: false }, { autoBind: true, deep: false });
  }

  #holds = (child: CommentListStudent) => this.groups.some((group) => isIn(group, child));

  /** Several groups have heads, and none where nobody is in them. */
  get lines(): readonly (GroupLine | CommentListStudent)[] {
    const { rows } = this.children;
    const [only, ...more] = this.groups;
    if (only && more.length === 0) return rows.filter((child) => isIn(only, child));
    return this.groups.flatMap((group) => {
      const inside = rows.filter((child) => isIn(group, child));
      if (inside.length === 0) return [];
      const open = !this.folded.includes(group);
      return [{ group, count: inside.length, open }, ...(open ? inside : [])];
    });
  }

  fold(group: CommentGroup) {
    // Replaces the array instead of changing it, since only a new reference is observed.
    this.folded = this.folded.includes(group)
      ? this.folded.filter((other) => other !== group)
      : [...this.folded, group];
  }

  /** Moves those who have a comment now, before the next tap lands where they stood. */
  receive({ children, status }: Sent) {
    const sent = new Set(children.map(({ studentId }) => studentId));
    this.children.change((rows) =>
      rows.map((row) => (sent.has(row.studentId) ? { ...row, status } : row)),
    );
  }
}

function isIn({ statuses }: CommentGroup, { status }: CommentListStudent): boolean {
  // A child without a status belongs to no group and gets no line.
  return status !== undefined && statuses.includes(status);
}
