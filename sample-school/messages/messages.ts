/*
 * Lets staff read, write, change, delete, confirm and like the messages they exchange with
 * families. Each handler checks its input, finds the child or the writing through
 * `conversationsOf(school)`, and turns it into a record without inner objects. Messages and
 * answers share the routes for writing: a parent id makes an answer, and changes or deletions
 * reach both. Reading state belongs to a child, likes to a single writing. The order of the GET
 * routes matters, because the broad patterns near the end also fit the paths of earlier ones.
 */
import {
  array,
  boolean,
  type InferOutput,
  integer,
  literal,
  nullable,
  number,
  optional,
  picklist,
  pipe,
  regex,
  strictObject,
  string,
} from 'valibot';
import { guid } from '../data/chance';
import { timeText } from '../data/days';
import type { Child } from '../data/people';
import type { Uploads } from '../files';
import { type School, WHOLE_SCHOOL } from '../school';
import { bodyOf, count, endpoints, moment, pageOf, paging, queryOf } from '../service/endpoints';
import { refusal } from '../service/refusal';
import {
  type Attachment,
  blank,
  conversationsOf,
  type Message,
  Status,
  staffAuthor,
  Writer,
  type Writing,
} from './conversations';

/** Messages between parents and staff, with their threads of answers and likes. */
export const messages = endpoints();

const PATH = '/apis/g1/kids/teacher-mobile/StudentMessages';
const REACTIONS = '/apis/g1/kids/teacher-mobile/StudentMessageReactions';
const NOBODY = '00000000-0000-0000-0000-000000000000';

const whole = pipe(number(), integer());

messages.get(`${PATH}/Dashboard`, (c) => {
  const OfDay = strictObject({ filterDate: moment, classroomId: string() });
  const { filterDate, classroomId } = queryOf(c, OfDay);
  const { school } = c.var;
  // An empty class id stands for the whole school.
  const children = school.childrenOf(classroomId || WHOLE_SCHOOL.ClassroomId);
  const today = conversationsOf(school).ofDay(children, filterDate);
  // Avatars go by message, not by child: a child with two messages today is shown twice among the
  // five.
  return c.json({
    TotalMessage: today.length,
    TotalNoReply: today.filter(isUnanswered).length,
    StudentMessageAvatar: today.map(({ child }) => child.StudentAvatar).slice(0, 5),
  });
});

messages.get(`${PATH}/Classroom/:id/Today`, (c) => {
  const { school } = c.var;
  const children = school.childrenOf(c.req.param('id'));
  return c.json(
    conversationsOf(school)
      .ofDay(children, school.today)
      .map(({ child, StudentMessageId, MessageContent, Status, Created }) => ({
        ...{ StudentMessageId, MessageContent, Status, Created },
        ...nameOf(child),
        StudentAvatar: child.StudentAvatar,
      })),
  );
});

// Pages through one row per child, not through messages. `status` is the filter that `latestOf`
// explains.
messages.get(`${PATH}/Classroom/:id`, (c) => {
  const { school } = c.var;
  const query = strictObject({
    selectedDate: moment,
    status: count,
    ...paging,
  });
  const { status, skip, take } = queryOf(c, query);
  const rows = latestOf(school, c.req.param('id'), status);
  return c.json(pageOf(rows, { skip, take }));
});

messages.get(`${PATH}/reply/:id`, (c) => {
  // Takes the id of a message; that of an answer gives 404. Deeper answers come nested in the
  // first ones.
  const { Messages } = conversationsOf(c.var.school).message(c.req.param('id'));
  return c.json(Messages.map((answer) => answerRecord(answer, c.var.employee.EmployeeId)));
});

/** The whole conversation of a child, as the profile shows it. */
messages.get(`${PATH}/Student/:id`, (c) => {
  const { school } = c.var;
  const page = queryOf(c, strictObject(paging));
  // Already newest first, so page one holds the latest messages.
  const all = conversationsOf(school).of(school.child(c.req.param('id')));
  return c.json(
    pageOf(all, page).map((message) => ({
      ParentMessageId: message.StudentMessageId,
      MessageContent: message.MessageContent,
      MessageDate: message.Created,
      StartDate: message.StartDate,
      EndDate: message.EndDate,
      Status: message.Status,
      ReplyCount: countAnswers(message),
      Created: message.Created,
      Modified: message.Modified,
      Attachments: message.Attachments.map(({ StudentMessageAttachmentId, FileName }) => ({
        ParentMessageAttachmentId: StudentMessageAttachmentId,
        FileName,
      })),
    })),
  );
});

messages.post(`${PATH}/Student`, async (c) => {
  const { school, employee, user } = c.var;
  // The page size and status are literals, so another value is refused and not quietly ignored.
  const Query = strictObject({
    studentId: string(),
    skip: whole,
    take: literal(10),
    status: literal(-1),
  });
  const { studentId, ...page } = await bodyOf(c, Query);
  const all = conversationsOf(school).of(school.child(studentId));
  // The later spreads and fields add to `messageRecord`, and the thread itself is replaced by its
  // size and its latest answer.
  return c.json(
    pageOf(all, page).map((message) => ({
      ...messageRecord(message, employee.EmployeeId, user.id),
      CreatorTavoId: tavoIdOf(message, employee.EmployeeId, user.id),
      CreatorAvatar: message.AvatarUrl,
      MessageAttachments: message.Attachments,
      ReplyCount: countAnswers(message),
      ...latestAnswer(message, employee.EmployeeId),
    })),
  );
});

messages.put(`${PATH}/Read/Student/:id`, (c) => {
  const { school } = c.var;
  // Covers the child's whole conversation and lasts until the family writes again.
  conversationsOf(school).markRead(school.child(c.req.param('id')));
  return c.body(null);
});

messages.put(`${PATH}/Approve/:id`, (c) => {
  const message = conversationsOf(c.var.school).message(c.req.param('id'));
  // A message by staff needs no confirming: the reply is false, with no error and no change.
  if (message.CreatorType !== Writer.parent) return c.json(false);
  message.Status = Status.confirmed;
  return c.json(true);
});

// One segment of any text, so Dashboard has to be registered before it.
messages.get(`${PATH}/:id`, (c) => {
  const { school, employee, user } = c.var;
  const message = conversationsOf(school).message(c.req.param('id'));
  return c.json(messageRecord(message, employee.EmployeeId, user.id));
});

// Two segments of any text also fit Classroom, reply and Student with an id, so this must stay
// behind those routes. A filter that is no number becomes NaN, equals neither 1 nor 2, and lets
// each child with a message through.
messages.get(`${PATH}/:classroomId/:filter`, (c) => {
  const { classroomId, filter } = c.req.param();
  return c.json(latestOf(c.var.school, classroomId, Number(filter)));
});

/**
 * Milliseconds are required and a time zone is not accepted.
 */
const time = pipe(string(), regex(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}$/));
const id = optional(string());
/**
 * State tells what to do with the file: 0 keeps a held one, 1 adds, 3 removes.
 */
const SentAttachment = strictObject({
  StudentMessageId: id,
  StudentMessageAttachmentId: id,
  AttachmentId: id,
  FileName: id,
  FileId: string(),
  FileSize: optional(number()),
  Extension: id,
  StorageFileType: optional(whole),
  AttachmentUrl: id,
  State: picklist([0, 1, 3]),
});

/**
 * One schema for new and changed writings, so the handlers themselves check which State fits. This
 * State, 1 for new and 2 for changed, is separate from that of an attachment.
 */
const Sent = strictObject({
  returnRecord: literal(true),
  model: strictObject({
    StudentMessageId: id,
    ParentStudentMessageId: id,
    ReplyForId: id,
    ApproveId: id,
    StudentID: string(),
    ClassroomId: id,
    MessageContent: string(),
    StartDate: optional(time),
    EndDate: optional(time),
    ApproveDate: optional(time),
    Status: optional(whole),
    CreatorId: string(),
    CreatorType: literal(Writer.staff),
    CreatorFullName: nullable(string()),
    CreatorRoleName: id,
    AttachmentCount: whole,
    Created: optional(time),
    CreatedBy: id,
    Modified: time,
    ModifiedBy: id,
    State: picklist([1, 2]),
    Attachments: array(SentAttachment),
    RelationshipName: literal('Giáo viên'),
  }),
});
type Model = InferOutput<typeof Sent>['model'];

messages.post(PATH, async (c) => {
  const { school, employee, user } = c.var;
  const { model } = await bodyOf(c, Sent);
  if (model.State !== 1 || model.StudentMessageId) throw refusal(400, 'A new one has State 1');
  const conversations = conversationsOf(school);
  const child = school.child(model.StudentID);
  const now = timeText(school.now());
  // The log length sets apart the ids of several messages sent to one child.
  const StudentMessageId = guid(child.StudentId, 'sent', c.env.sample.log.length);
  // `blank` brings an empty list of attachments, so the real one must come after it.
  const writing: Writing = {
    ...staffAuthor(employee),
    ...blank(StudentMessageId, model.MessageContent, now),
    Attachments: attachmentsOf(model, [], c.env.sample.uploads),
  };
  // Without a parent id this is a new message; the rest of the handler deals with answers.
  if (!model.ParentStudentMessageId) {
    const message = { ...writing, child, Status: Status.waiting, StartDate: now, EndDate: now };
    // The first 19 characters drop the milliseconds, as in 2024-05-03T08:15:00.000 to
    // 2024-05-03T08:15:00, which is the form of the stored times.
    message.StartDate = model.StartDate?.slice(0, 19) ?? now;
    conversations.add(message);
    return c.json(messageRecord(message, employee.EmployeeId, user.id));
  }
  const message = conversations.message(model.ParentStudentMessageId);
  // Compares objects, not ids, so `school.child` must return the same Child that the message
  // holds.
  if (message.child !== child) throw refusal(400, 'The message is about another child');
  // Searches first answers alone, so a reply to a second-level answer is refused and the thread
  // keeps two levels.
  const answered = message.Messages.find((one) => one.StudentMessageId === model.ReplyForId);
  if (model.ReplyForId && !answered) throw refusal(400, 'ReplyForId must name a first answer');
  (answered ?? message).Messages.push(writing);
  return c.json(answerRecord(writing, employee.EmployeeId));
});

messages.put(PATH, async (c) => {
  const { school, employee, user } = c.var;
  const { model } = await bodyOf(c, Sent);
  if (model.State !== 2) throw refusal(400, 'A changed one has State 2');
  // Finds messages as well as answers, at any depth.
  const { writing } = conversationsOf(school).find(model.StudentMessageId ?? '');
  if (writing.CreatorId !== employee.EmployeeId) throw refusal(403, 'Somebody else wrote it');
  // Comes first because it can refuse; text and Modified then stay unchanged.
  writing.Attachments = attachmentsOf(model, writing.Attachments, c.env.sample.uploads);
  writing.MessageContent = model.MessageContent;
  writing.Modified = timeText(school.now());
  // `find` returns both kinds as Writing. The `child` key shows which one it is and so which
  // record fits.
  return c.json(
    'child' in writing
      ? messageRecord(writing as Message, employee.EmployeeId, user.id)
      : answerRecord(writing, employee.EmployeeId),
  );
});

messages.delete(PATH, async (c) => {
  const sent = await bodyOf(c, strictObject({ id: string() }));
  const { writing, among } = conversationsOf(c.var.school).find(sent.id);
  if (writing.CreatorId !== c.var.employee.EmployeeId) throw refusal(403, 'Somebody else wrote it');
  // `among` is the stored list itself. Deleting a message takes its whole thread along, and
  // deleting a first answer takes those below it.
  among.splice(among.indexOf(writing), 1);
  return c.json(true);
});

messages.get(`${REACTIONS}/:id/Likes`, (c) => {
  const { writing } = conversationsOf(c.var.school).find(c.req.param('id'));
  // A Map keeps the order of insertion, so the earliest like comes first. The reaction's id is
  // derived from writing and person, as likes have none of their own.
  return c.json(
    [...writing.likes].map(([CreatorId, like]) => ({
      StudentMessageReactionId: guid(writing.StudentMessageId, 'liked by', CreatorId),
      StudentMessageId: writing.StudentMessageId,
      ReactionType: 2,
      Islove: true,
      CreatorId,
      ...like,
    })),
  );
});

messages.put(`${REACTIONS}/:id/Like`, async (c) => {
  const { school, employee } = c.var;
  const Like = strictObject({
    ReactionType: literal(2),
    IsLove: boolean(),
    CreatorFullName: string(),
    RoleName: string(),
  });
  const { IsLove, CreatorFullName, RoleName } = await bodyOf(c, Like);
  const { likes } = conversationsOf(school).find(c.req.param('id')).writing;
  const LinkAvatar = employee.EmployeeAvatar;
  // Keyed by employee, so liking twice still counts once, and taking back a like that is not there
  // changes nothing. Name and role come from the request, the picture from the employee.
  if (IsLove) likes.set(employee.EmployeeId, { CreatorFullName, RoleName, LinkAvatar });
  else likes.delete(employee.EmployeeId);
  return c.body(null);
});

/**
 * Builds the new list from what was sent, reusing the record of a file already held. Names and
 * types sent for such a file are ignored, and a held file that is not listed disappears.
 */
function attachmentsOf(model: Model, held: Attachment[], uploads: Uploads): Attachment[] {
  const kept = model.Attachments.filter(({ State }) => State !== 3);
  // Removed files do not count: three attachments, one of them with State 3, need an
  // AttachmentCount of 2.
  if (kept.length !== model.AttachmentCount) throw refusal(400, 'AttachmentCount is another');
  return kept.map(({ State, FileId, FileName = '', Extension = '', StorageFileType = 13 }) => {
    const known = held.find((one) => one.FileId === FileId);
    if (State === 0 && !known) throw refusal(400, `"${FileId}" is none of its files`);
    return (
      known ?? {
        ...{ FileId, FileName, Extension, StorageFileType },
        StudentMessageAttachmentId: guid(FileId, 'attachment'),
        AttachmentUrl: uploads.addressOf(FileId),
      }
    );
  });
}

/** The newest message of each child, where there is one. */
function latestOf(school: School, classroomId: string, filter: number) {
  const conversations = conversationsOf(school);
  return school
    .childrenOf(classroomId)
    .flatMap((child) => {
      // `of` gives the newest first, so the first entry by Created is the latest. The rows
      // themselves are sorted by Modified, so changing a latest message moves its child up.
      const [latest] = conversations.of(child);
      const IsRead = conversations.isRead(child);
      // Filter 1 leaves the unread, 2 the read, and any other number both. A child without
      // messages has no row in any case.
      if (!latest || (filter === 1 && IsRead) || (filter === 2 && !IsRead)) return [];
      return {
        ...nameOf(child),
        AvatarUrl: child.StudentAvatar,
        ClassName: child.ClassName,
        CreatorFullName: latest.CreatorFullName,
        MessageContent: latest.MessageContent,
        AttachmentCount: latest.Attachments.length,
        // Absent while nobody has read it.
        ...(IsRead && { IsRead }),
        Modified: latest.Modified,
      };
    })
    .sort((a, b) => (a.Modified < b.Modified ? 1 : a.Modified > b.Modified ? -1 : 0));
}

function nameOf({ StudentId, FullName, NickName }: Child) {
  return { StudentId, FullName, NickName };
}

/**
 * An answer by staff settles a message even while its status is waiting. First answers alone are
 * looked at; what stands below them does not count.
 */
function isUnanswered({ Status: status, Messages }: Message): boolean {
  return status === Status.waiting && !Messages.some((one) => one.CreatorType === Writer.staff);
}

/**
 * The employee's own writings carry the id of the signed-in user; others keep the id of their
 * author.
 */
function tavoIdOf({ CreatorId }: Writing, employeeId: string, userId: string): string {
  return CreatorId === employeeId ? userId : CreatorId;
}

function likesOf({ likes }: Writing, employeeId: string) {
  // The count covers everybody, IsLove just the employee who asks, so the same writing gives
  // different records to different people.
  return { LoveCount: likes.size, IsLove: likes.has(employeeId) };
}

/**
 * Child, likes and answers are taken out before the spread: the child is reduced to id and
 * picture, and a Map would turn into an empty object in JSON.
 */
function messageRecord(message: Message, employeeId: string, userId: string) {
  const { child, likes, Messages, ...record } = message;
  return {
    ...record,
    StudentId: child.StudentId,
    StudentAvatar: child.StudentAvatar,
    AttachmentCount: message.Attachments.length,
    TavoId: tavoIdOf(message, employeeId, userId),
    ...likesOf(message, employeeId),
  };
}

/**
 * The cast hides that `likesOf` gets nothing but likes here; if it comes to read another field,
 * that field would be undefined. An empty thread is sent as null, not as an empty list.
 */
function answerRecord({ likes, Messages, ...answer }: Writing, employeeId: string): object {
  return {
    ...answer,
    ...likesOf({ likes } as Writing, employeeId),
    Messages: Messages.length ? Messages.map((one) => answerRecord(one, employeeId)) : null,
  };
}

/**
 * Counts at any depth: two first answers, one with three below it, make 5.
 */
function countAnswers({ Messages }: Writing): number {
  return Messages.reduce((sum, answer) => sum + 1 + countAnswers(answer), 0);
}

function latestAnswer({ Messages }: Writing, employeeId: string): object {
  // First answers and the level below them, which is as deep as the POST route lets a thread grow.
  const all = Messages.flatMap((answer) => [answer, ...answer.Messages]);
  // Goes by Modified, so an old answer changed just now is the latest. `toSorted` works on a copy.
  const [latest] = all.toSorted((a, b) => (a.Modified < b.Modified ? 1 : -1));
  // Without answers the record has this one key, and the other Reply fields are absent, not null.
  if (!latest) return { ReplyId: NOBODY };
  const { LoveCount, IsLove } = likesOf(latest, employeeId);
  return {
    ReplyId: latest.StudentMessageId,
    ReplyFullName: latest.CreatorFullName,
    ReplyAvatar: latest.AvatarUrl,
    ReplyRoleName: latest.CreatorRoleName,
    ReplyContent: latest.MessageContent,
    ReplyAttachment: latest.Attachments[0] ?? null,
    ReplyModified: latest.Modified,
    ReplyLoveCount: LoveCount,
    ReplyIsLove: IsLove,
  };
}
