import { subMinutes } from 'date-fns';
import { object, string } from 'valibot';
import { guid, pick } from '../data/chance';
import { timeText } from '../data/days';
import type { Child } from '../data/people';
import { perSchool, type School } from '../school';
import { endpoints, pageOf, paging, queryOf } from '../service/endpoints';
import { refusal } from '../service/refusal';

export const notifications = endpoints();

type Notification = ReturnType<typeof makeNotification>;

interface Kind {
  code: number;
  title: string;
  text: (child: Child) => string;
  /** What the screen behind it needs besides the child. */
  extra?: (child: Child, school: School) => object;
}

const TEACHER_KINDS: Kind[] = [
  {
    code: 3,
    title: 'Đơn xin nghỉ',
    text: ({ FullName }) => `Phụ huynh bé ${FullName} gửi đơn xin nghỉ`,
  },
  { code: 7, title: 'Lời nhắn', text: ({ FullName }) => `Phụ huynh bé ${FullName} gửi lời nhắn` },
  { code: 12, title: 'Dặn thuốc', text: ({ FullName }) => `Bé ${FullName} có đơn dặn thuốc mới` },
  { code: 15, title: 'Điểm danh', text: ({ ClassName }) => `Lớp ${ClassName} chưa điểm danh` },
  {
    code: 18,
    title: 'Nhắc điểm danh',
    text: ({ FullName }) => `Bé ${FullName} có ngày chưa điểm danh trong tháng`,
    extra: (_, { now }) => ({
      Month: String(now().getMonth() + 1),
      Year: String(now().getFullYear()),
    }),
  },
  { code: 22, title: 'Chuyển lớp', text: ({ FullName }) => `Bé ${FullName} chuyển đến lớp của cô` },
  { code: 1, title: 'Hoạt động', text: ({ ClassName }) => `Lớp ${ClassName} có kế hoạch tuần mới` },
  { code: 2, title: 'Thực đơn', text: () => 'Thực đơn tuần này đã được cập nhật' },
];

const FEED_KINDS: Kind[] = [
  {
    code: 1020,
    title: 'Bảng tin',
    text: ({ FullName }) => `Phụ huynh bé ${FullName} thích bài viết của lớp`,
  },
  {
    code: 1030,
    title: 'Bảng tin',
    text: ({ FullName }) => `Phụ huynh bé ${FullName} bình luận về bài viết của lớp`,
  },
  { code: 1150, title: 'Bảng tin', text: () => 'Quản lý đã xóa một bài viết' },
];

const teacherList = perSchool((school) => makeList(school, TEACHER_KINDS, 45));
const feedList = perSchool((school) => makeList(school, FEED_KINDS, 25));
/** User and notification together: everybody reads for themselves. */
const read = perSchool(() => new Set<string>());

for (const [path, list] of [
  ['Teacher', teacherList],
  ['Feeds', feedList],
] as const) {
  notifications.get(`/apis/platform/notification/Notifications/${path}`, (c) => {
    const { school, user } = c.var;
    const rows = pageOf(list(school), queryOf(c, object(paging)));
    return c.json(
      rows.map((row) => ({ ...row, UserID: user.id, IsRead: read(school).has(user.id + row.Id) })),
    );
  });
}

notifications.put('/apis/platform/notification/Notifications/Status', async (c) => {
  const { school, user } = c.var;
  const { id } = queryOf(c, object({ id: string() }));
  const known = [...teacherList(school), ...feedList(school)].some(({ Id }) => Id === id);
  if (!known) throw refusal(404, `No notification "${id}"`);
  read(school).add(user.id + id);
  return c.json(true);
});

/** About children whom the teachers with accounts know. */
function makeList(school: School, kinds: Kind[], length: number): Notification[] {
  const children = school.classrooms
    .slice(0, 2)
    .flatMap(({ ClassroomId }) => school.childrenOf(ClassroomId));
  return Array.from({ length }, (_, i) => {
    const kind = kinds[i % kinds.length] as Kind;
    return makeNotification(school, kind, pick(children, school.id, 'notified', i), i);
  });
}

/** The newest first; some of today, the last ones weeks ago. */
function makeNotification(school: School, kind: Kind, child: Child, place: number) {
  const { code, title, text, extra } = kind;
  const { StudentId, FullName, NickName, ClassName, ClassroomId, StudentAvatar } = child;
  return {
    Id: guid(school.id, 'notification', code, place),
    StudentID: StudentId,
    Title: title,
    NotificationText: text(child),
    NotificationType: code,
    CreatedDate: timeText(subMinutes(school.now(), 3 + 11 * place ** 2)),
    ExtraData: JSON.stringify({
      NotificationType: code,
      StudentID: StudentId,
      FullName,
      NickName,
      ClassName,
      ClassroomId,
      AvatarUrl: StudentAvatar,
      ...extra?.(child, school),
    }),
  };
}
