/*
 * Builds the notification rows that teachers' phones list, mixing rows made up from the school's
 * data with rows for what parents have sent. Each source yields plain happenings, and newsRow
 * turns them into rows with a derived Id. A Map per school, keyed by that Id, is shared state: it
 * starts with the school's own rows, happens adds to it, and newsOf adds parents' rows whenever it
 * is asked. The feed's rows are a separate list that never enters this Map.
 */
import { subMinutes } from 'date-fns';
import { monthOf, periodOf } from '../attendance/attendance-records';
import { guid, pick } from '../data/chance';
import { timeText } from '../data/days';
import type { Child } from '../data/people';
import { billsOf } from '../fees/fee-book';
import { leaveRequestsOf } from '../leave/leave-requests';
import { medicineOf } from '../medicine/instructions';
import { conversationsOf, Writer } from '../messages/conversations';
import { perSchool, type School } from '../school';
import { transferOf } from '../students/transfers';

export type News = ReturnType<typeof newsRow>;

interface Happening {
  kind: number;
  at: string;
  child: Child;
  /** It is about the child's class, not about the child. */
  ofClass?: boolean;
  title: string;
  text: string;
  /** What the screen behind it needs besides the child. */
  extra?: object;
}

/**
 * The times are counted back from the moment this is first built and stay put afterwards. Both
 * newsOf and happens count on getting the same Map back for a school, as they add to it.
 */
const told = perSchool((school) => {
  const rows = fromSchool(school, childrenOf(school)).map(newsRow);
  return new Map(rows.map((row) => [row.Id, row]));
});

/**
 * What the teachers with accounts are told, the newest first. It follows what parents send, and
 * keeps what they have taken back since.
 */
export function newsOf(school: School): News[] {
  // Nothing is deleted from this Map, so a parent's row stays once a call has seen it. As the Id
  // covers the text, a message whose content changes becomes a second row beside the first.
  const news = told(school);
  for (const child of childrenOf(school)) {
    for (const row of fromParents(school, child).map(newsRow)) {
      if (!news.has(row.Id)) news.set(row.Id, row);
    }
  }
  // The sort is stable, so reversing first puts the row added last on top among rows with the same
  // CreatedDate.
  return [...news.values()]
    .reverse()
    .toSorted((a, b) => b.CreatedDate.localeCompare(a.CreatedDate));
}

/**
 * Only the first two classrooms count. A child in both would come twice, but equal rows share an
 * Id and the Map holds them once.
 */
function childrenOf(school: School): Child[] {
  return school.classrooms.slice(0, 2).flatMap(({ ClassroomId }) => school.childrenOf(ClassroomId));
}

/** What they are told of the news feed. */
export const feedNewsOf = perSchool((school) => {
  const posts = ['thích bài viết của lớp', 'bình luận về bài viết của lớp'];
  // The offsets grow with the square of the index: 3, 14 and 47 minutes, up to 6339 for index 24.
  // The list is thus newest first without sorting. Every third row tells of a removed post, so
  // posts is read only at 0 and 1.
  return Array.from({ length: 25 }, (_, index) => {
    const child = pick(school.children, school.id, 'post', index);
    const isGone = index % 3 === 2;
    return newsRow({
      kind: isGone ? 1150 : 1020 + 10 * (index % 3),
      at: minutesAgo(school, 3 + 11 * index ** 2),
      child,
      title: 'Bảng tin',
      text: isGone
        ? 'Quản lý đã xóa một bài viết'
        : `Phụ huynh bé <b>${child.FullName}</b> ${posts[index % 3]}`,
      extra: { PostId: guid(school.id, 'post', index) },
    });
  });
});

/** Something happens just now. Gives what is pushed to the phones. */
export function happens(school: School, happening: Omit<Happening, 'at'>) {
  // The time is part of the Id, so the same happening at a later time text is a new row, while an
  // identical one replaces the row already there.
  const news = newsRow({ ...happening, at: timeText(school.now()) });
  told(school).set(news.Id, news);
  const { Id, Title: title, NotificationText: alert, ExtraData } = news;
  return { Id, NotificationType: String(happening.kind), title, alert, ExtraData };
}

function fromParents(school: School, child: Child): Happening[] {
  const parents = `Phụ huynh bé <span>${child.FullName}</span>`;
  // Only what the parent wrote is news here; other messages in the conversation are filtered out.
  // The text carries markup round the name, so a "<" in the message is escaped.
  const messages = conversationsOf(school)
    .of(child)
    .filter(({ CreatorType }) => CreatorType === Writer.parent);
  const requests = leaveRequestsOf(school).filter(({ StudentId }) => StudentId === child.StudentId);
  return [
    ...medicineOf(school)
      .of(child)
      .filter(({ StartDate }) => StartDate.slice(0, 10) <= school.today)
      .map(({ MedicineMessageId, Created }) => ({
        kind: 12,
        at: Created,
        child,
        title: 'Dặn thuốc',
        text: `${parents} dặn thuốc cho bé`,
        extra: { MedicineMessageId },
      })),
    ...messages.map(({ StudentMessageId, MessageContent, Created }) => ({
      kind: 7,
      at: Created,
      child,
      title: 'Lời nhắn',
      text: `${parents} gửi lời nhắn: ${MessageContent.replaceAll('<', '&lt;')}`,
      extra: { StudentMessageId },
    })),
    ...requests.map(({ Created, Reason }) => ({
      kind: 3,
      at: Created,
      child,
      title: 'Đơn xin nghỉ',
      text: `${parents} gửi đơn xin nghỉ: ${Reason}`,
    })),
  ];
}

/** Which children the school has something to tell of; what else it tells is of a class. */
const concerned: Record<number, (school: School, child: Child) => unknown> = {
  4: () => true,
  18: (school, child) => periodOf(school, child, ...monthOf(school.today)).NumNotCheckIn > 0,
  22: transferOf,
};

function fromSchool(school: School, children: Child[]): Happening[] {
  const now = school.now();
  const month = { Month: String(now.getMonth() + 1), Year: String(now.getFullYear()) };
  const transfer = billsOf(school).find(({ child, photo }) => photo && children.includes(child));
  const last = children.at(-1);
  const kinds: [kind: number, title: string, text: (child: Child) => string, extra?: object][] = [
    [15, 'Điểm danh', ({ ClassName }) => `Lớp ${ClassName} chưa điểm danh`],
    [18, 'Nhắc điểm danh', ({ FullName }) => `Bé ${FullName} có ngày chưa điểm danh`, month],
    [22, 'Chuyển lớp', ({ FullName, ClassName }) => `Bé ${FullName} chuyển đến lớp ${ClassName}`],
    [1, 'Hoạt động', ({ ClassName }) => `Lớp ${ClassName} có kế hoạch tuần mới`],
    [2, 'Thực đơn', () => 'Thực đơn tuần này đã được cập nhật'],
    [4, 'Nhận xét', ({ FullName }) => `Nhận xét về bé ${FullName} đã được duyệt`],
    [5, 'Đánh giá', ({ ClassName }) => `Đến kỳ đánh giá của lớp ${ClassName}`],
    [8, 'Cân đo', ({ ClassName }) => `Lớp ${ClassName} có đợt cân đo mới`],
    [
      21,
      'Nhận diện',
      ({ ClassName }) => `Lớp ${ClassName} có bé chưa cài đặt khuôn mặt`,
      {
        ListClassroomId: last?.ClassroomId,
      },
    ],
    [24, 'Chấm công', () => `Bảng công tháng ${month.Month} đã có`, month],
    [9, 'Cập nhật', () => 'Thông tin lớp và trường đã thay đổi'],
    [300, 'Đăng ký', () => 'Nhà trường mở đăng ký dịch vụ'],
  ];
  // The index sets the age: 2, 19 and 70 minutes for the first three, 2059 for the last. Moving an
  // entry changes its time but not its child, which is picked by kind. A kind with no fitting
  // child is left out, so pick never gets an empty list.
  const rows = kinds.flatMap(([kind, title, text, extra], index) => {
    const isConcerned = concerned[kind];
    const some = isConcerned ? children.filter((one) => isConcerned(school, one)) : children;
    if (some.length === 0) return [];
    const child = pick(some, school.id, 'told', kind);
    const at = minutesAgo(school, 2 + 17 * index ** 2);
    const ofClass = !isConcerned;
    return { kind, at, child, ofClass, title, text: text(child), ...(extra && { extra }) };
  });
  if (!transfer) return rows;
  const { child, period } = transfer;
  return [
    ...rows,
    {
      kind: 13,
      at: minutesAgo(school, 50),
      child,
      title: 'Học phí',
      text: `Phụ huynh bé ${child.FullName} gửi ảnh chuyển khoản: ${period.FeePeriodName}`,
      extra: { Month: String(period.month), Year: String(period.year) },
    },
  ];
}

function newsRow({ kind, at, child, ofClass, title, text, extra }: Happening) {
  const { StudentId, FullName, NickName, ClassName, ClassroomId, StudentAvatar } = child;
  const person = { StudentID: StudentId, FullName, NickName, AvatarUrl: StudentAvatar };
  const about = { ClassName, ClassroomId, ...(!ofClass && person) };
  // The Id is derived from the content, so the same happening gets the same Id each time, which
  // the duplicate check and the read marks need. ExtraData is a JSON string in which extra wins
  // over a field of the same name.
  return {
    Id: guid(StudentId, 'news', kind, at, text, JSON.stringify(extra)),
    StudentID: ofClass ? null : StudentId,
    Title: title,
    NotificationText: text,
    NotificationType: kind,
    CreatedDate: at,
    ExtraData: JSON.stringify({ ...about, ...extra }),
  };
}

function minutesAgo(school: School, minutes: number) {
  return timeText(subMinutes(school.now(), minutes));
}
