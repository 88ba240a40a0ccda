/*
 * Fills a school with messages between families and staff, placed in time relative to the school's
 * clock, and then holds them for reading and changing. The constructor of `Conversations` makes
 * the messages, derives who is unread, gives one message a long thread and sorts last; that order
 * matters. Lookups hand out the stored objects themselves, so callers change a message by
 * assigning to it. Answers are nested in `Messages` and have neither child nor status. Times are
 * text with the year first, and both sorting and day filters rely on that.
 */
import { addMinutes, subDays } from 'date-fns';
import { between, draw, guid, pick } from '../data/chance';
import { type Day, dateOf, dayOf, sentBefore, timeText } from '../data/days';
import type { Child, Employee } from '../data/people';
import { picture } from '../data/pictures';
import { perSchool, type School } from '../school';
import { refusal } from '../service/refusal';

export const Status = { waiting: 1, confirmed: 2 } as const;
export const Writer = { staff: 1, parent: 2 } as const;

interface Author {
  CreatorId: string;
  CreatorType: number;
  CreatorFullName: string;
  CreatorRoleName: string;
  RelationshipName: string;
  AvatarUrl: string;
}

export interface Attachment {
  StudentMessageAttachmentId: string;
  FileId: string;
  FileName: string;
  Extension: string;
  StorageFileType: number;
  AttachmentUrl: string;
}

/** A message or an answer. */
export interface Writing extends Author {
  StudentMessageId: string;
  MessageContent: string;
  Attachments: Attachment[];
  Created: string;
  Modified: string;
  /** Those who like it, by their id. */
  likes: Map<string, { CreatorFullName: string; RoleName: string; LinkAvatar: string }>;
  /**
   * Answers have the same type, so a thread can nest and is walked by recursion.
   */
  Messages: Writing[];
}

/**
 * Stands at the top of a thread. The message routes recognise one by its `child` key, so an answer
 * must not carry that key.
 */
export interface Message extends Writing {
  child: Child;
  Status: number;
  StartDate: string;
  EndDate: string;
}

/** How many messages the second child of a class has, for lists of several pages. */
const MANY = 34;
const LONG_THREAD = 200;
/**
 * Counted back from today, today included.
 */
const DAYS = 45;

/** What parents and staff have written to one another, and who has been read. */
export const conversationsOf = perSchool((school) => new Conversations(school));

class Conversations {
  /** The newest first. */
  readonly #messages: Message[];
  /**
   * Kept by child, not by message: reading one conversation settles all its messages at once.
   * Membership goes by object identity.
   */
  readonly #unread: Set<Child>;

  constructor(private readonly school: School) {
    // Step 0 is today, so each child's messages come out newest first even before sorting.
    const days = Array.from({ length: DAYS }, (_, back) => dayOf(subDays(school.now(), back)));
    this.#messages = school.children.flatMap((child) => {
      // A day without a message gives an empty list, which `flatMap` drops.
      const written = days.flatMap((day) => messageOn(school, child, day) ?? []);
      // Tops this child up to MANY: with 12 messages from recent days, 22 older ones follow.
      return child === secondOfClass(school, child)
        ? [...written, ...olderMessages(school, child, written.length)]
        : written;
    });
    // Reads `#messages` through `ofDay`, so it must come after they are filled. A child starts
    // unread if a parent has written today.
    this.#unread = new Set(this.ofDay(school.children, school.today).map(({ child }) => child));
    // Before sorting, the first entry is the newest message of the first child that has any. After
    // `#sort` it could belong to any child.
    const [first] = this.#messages;
    if (first) first.Messages = longThread(school, first);
    this.#sort();
  }

  /**
   * A new array in the stored order, newest first, so its first entry is the child's latest
   * message. Removing from it does not remove from the store.
   */
  of(child: Child): Message[] {
    return this.#messages.filter((message) => message.child === child);
  }

  /** What parents have written on a day. */
  ofDay(children: readonly Child[], day: Day): Message[] {
    const asked = new Set(children);
    // A day is the beginning of a time, so the prefix test matches any hour of it.
    return this.#messages.filter(
      ({ child, CreatorType, Created }) =>
        CreatorType === Writer.parent && Created.startsWith(day) && asked.has(child),
    );
  }

  isRead(child: Child): boolean {
    return !this.#unread.has(child);
  }

  markRead(child: Child) {
    this.#unread.delete(child);
  }

  /**
   * Looks at the top level alone: the id of an answer gives 404 here, while `find` would find it.
   */
  message(id: string): Message {
    const found = this.#messages.find(({ StudentMessageId }) => StudentMessageId === id);
    if (!found) throw refusal(404, `No message "${id}" at ${this.school.name}`);
    return found;
  }

  /** A message or an answer, with the list in which it stands. */
  find(id: string): { writing: Writing; among: Writing[] } {
    // Goes down each thread before the next message. `among` is the stored list and no copy, so
    // splicing it really removes the writing.
    const search = (among: Writing[]): { writing: Writing; among: Writing[] } | undefined => {
      for (const writing of among) {
        if (writing.StudentMessageId === id) return { writing, among };
        const below = search(writing.Messages);
        if (below) return below;
      }
      return undefined;
    };
    const found = search(this.#messages);
    if (!found) throw refusal(404, `No message or answer "${id}" at ${this.school.name}`);
    return found;
  }

  /**
   * Put in front before a stable sort, so a new message precedes others with the same Created.
   */
  add(message: Message) {
    this.#messages.unshift(message);
    this.#sort();
  }

  /** Somebody of the family writes just now: a message, or an answer to one. */
  parentWrites(child: Child, MessageContent: string, to?: Pick<Message, 'Messages'>): Writing {
    const now = timeText(this.school.now());
    // The counts change with each message or answer added, which gives repeated writings of one
    // child different keys.
    const key = guid(child.StudentId, 'writes', this.#messages.length, to?.Messages.length ?? '');
    const writing = { ...parentOf(child, key), ...blank(key, MessageContent, now) };
    this.#unread.add(child);
    // Anything with a list of answers will do as `to`. A new message is stored as a copy: later
    // changes to the returned object's text miss the store, though its lists and likes are shared.
    if (to) to.Messages.push(writing);
    else this.add({ ...writing, child, Status: Status.waiting, StartDate: now, EndDate: now });
    return writing;
  }

  /**
   * Text comparison is enough because the times share one format. Returning 0 for equal times
   * leaves their order alone.
   */
  #sort() {
    this.#messages.sort((a, b) => (a.Created < b.Created ? 1 : a.Created > b.Created ? -1 : 0));
  }
}

/**
 * Gender 1 gives "Thầy" before the name, any other value "Cô". CreatorId is the employee's id,
 * which the routes compare before they let somebody change or delete a writing.
 */
export function staffAuthor({
  EmployeeId,
  FullName,
  Role,
  EmployeeAvatar,
  Gender,
}: Employee): Author {
  return {
    CreatorId: EmployeeId,
    CreatorType: Writer.staff,
    CreatorFullName: `${Gender === 1 ? 'Thầy' : 'Cô'} ${FullName}`,
    CreatorRoleName: Role.RoleName,
    RelationshipName: 'Giáo viên',
    AvatarUrl: EmployeeAvatar,
  };
}

/**
 * Makes new lists and a new map on each call, so that no two writings share answers or likes.
 * Spread it before fields that should differ, such as Attachments.
 */
export function blank(id: string, MessageContent: string, Created: string) {
  return {
    StudentMessageId: id,
    MessageContent,
    Attachments: [] as Attachment[],
    Created,
    Modified: Created,
    likes: new Map() as Writing['likes'],
    Messages: [] as Writing[],
  };
}

/**
 * The key goes into the choice of the family member, so calls meant for the same person pass the
 * same key. The picture is the child's, not the parent's.
 */
function parentOf(child: Child, key: string): Author {
  const parent = pick(child.Family, key, 'who');
  return {
    CreatorId: parent.StudentFamilyId,
    CreatorType: Writer.parent,
    CreatorFullName: parent.FullName,
    CreatorRoleName: 'Phụ huynh',
    RelationshipName: parent.RelationshipName,
    AvatarUrl: child.StudentAvatar,
  };
}

function messageOn(school: School, child: Child, day: Day): Message | undefined {
  const key = [child.StudentId, day, 'message'];
  if (!school.isSchoolDay(day) || draw(...key) > 0.2) return undefined;
  // Counted from midnight, 390 to 1200 minutes are 6:30 to 20:00. Today that may still lie ahead,
  // which is why `sentBefore` gets the present time as well.
  const planned = addMinutes(dateOf(day), between(390, 1200, ...key));
  const sent = sentBefore(school.now(), planned);
  return makeMessage(school, child, guid(...key), timeText(sent));
}

function olderMessages(school: School, child: Child, count: number): Message[] {
  // `Math.max` covers a child who already has more than MANY.
  return Array.from({ length: Math.max(0, MANY - count) }, (_, index) => {
    // Starts at 46 days back, beyond the range of `messageOn`, so the two sets cannot overlap.
    // Index 3 is 49 days and 3 minutes ago.
    const sent = addMinutes(subDays(school.now(), DAYS + 1 + index), -index);
    return makeMessage(school, child, guid(child.StudentId, 'older', index), timeText(sent));
  });
}

function makeMessage(school: School, child: Child, id: string, time: string): Message {
  // A message of today is by a parent without a draw.
  const isByParent = time.startsWith(school.today) || draw(id, 'writer') < 0.7;
  const author = isByParent ? parentOf(child, id) : staffAuthor(teacherOf(school, child));
  // What staff write is confirmed from the start; a parent's message waits if the draw is below
  // 0.5.
  const message: Message = {
    ...author,
    ...blank(
      id,
      pick(isByParent ? wordsOfParents(school, child, time) : FROM_STAFF, id, 'text'),
      time,
    ),
    child,
    Status: isByParent && draw(id, 'answered') < 0.5 ? Status.waiting : Status.confirmed,
    StartDate: time,
    EndDate: time,
  };
  const photos = draw(id, 'photos') < 0.4 ? between(1, 7, id, 'photo count') : 0;
  message.Attachments = Array.from({ length: photos }, (_, index) => photoOf(id, index));
  // A message without words gets one photo, so that it never has neither.
  if (!message.MessageContent && !photos) message.Attachments = [photoOf(id, 0)];
  // A waiting message gets no talk, since a staff answer would contradict its status.
  if (message.Status === Status.confirmed && draw(id, 'talk') < 0.6) {
    message.Messages = talkAbout(school, child, message);
  }
  return message;
}

/** A first look meets ordinary words: rough ones are older, those of the first class by a week. */
function wordsOfParents(school: School, { ClassroomId }: Child, time: string): readonly string[] {
  const isFirstClass = ClassroomId === school.classrooms[0]?.ClassroomId;
  // A whole time compares as later than its bare day, so messages of the boundary day itself still
  // get ordinary words.
  const firstDay = dayOf(subDays(school.now(), isFirstClass ? 7 : 0));
  return time < firstDay ? [...FROM_PARENTS, ...ROUGH_FROM_PARENTS] : FROM_PARENTS;
}

/** An answer of the staff, the thanks of a parent below it, and a parent's afterthought. */
function talkAbout(school: School, child: Child, { StudentMessageId: id, Created }: Message) {
  const teacher = staffAuthor(teacherOf(school, child));
  const answer: Writing = { ...teacher, ...blank(guid(id, 'answer'), pick(ANSWERS, id), Created) };
  const thanks = blank(guid(id, 'thanks'), 'Dạ, gia đình cảm ơn cô ạ!', Created);
  answer.Messages = [{ ...parentOf(child, id), ...thanks }];
  // The same key as for the thanks, so the parent who thanks is also the one who likes.
  const { CreatorFullName, CreatorRoleName, AvatarUrl, CreatorId } = parentOf(child, id);
  answer.likes.set(CreatorId, {
    CreatorFullName,
    RoleName: CreatorRoleName,
    LinkAvatar: AvatarUrl,
  });
  const after = { ...parentOf(child, guid(id)), ...blank(guid(id, 'after'), '', Created) };
  // Index 99 lies outside the message's own photos, at most seven, so the two never share a key.
  after.Attachments = [photoOf(id, 99)];
  return draw(id, 'after') < 0.4 ? [answer, after] : [answer];
}

function longThread(school: School, { StudentMessageId: id, child, Created }: Message): Writing[] {
  // Staff at even positions and a parent at odd ones.
  const writers = [staffAuthor(teacherOf(school, child)), parentOf(child, id)];
  const made = Array.from({ length: LONG_THREAD }, (_, index) => ({
    ...(writers[index % 2] as Author),
    ...blank(guid(id, 'long', index), `${pick(ANSWERS, id, index)} (${index + 1})`, Created),
  }));
  // Positions 0, 10, 20 and so on become 20 first answers, each followed by the nine after it:
  // root 1 is position 10 and takes 11 to 19. Together that is 200, with none lost or doubled.
  const roots = made.filter((_, index) => index % 10 === 0);
  roots.forEach((root, index) => {
    root.Messages = made.slice(index * 10 + 1, index * 10 + 10);
  });
  return roots;
}

function photoOf(id: string, index: number): Attachment {
  const key = guid(id, 'photo', index);
  return {
    StudentMessageAttachmentId: guid(key, 'attachment'),
    FileId: key,
    FileName: `${key}.jpg`,
    Extension: '.jpg',
    StorageFileType: 13,
    AttachmentUrl: picture('photo', key),
  };
}

/**
 * Falls back to the first of the staff if no teacher is assigned to the class, and throws if
 * nobody works there.
 */
function teacherOf(school: School, { ClassroomId }: Child): Employee {
  const teaches = ({ ClassroomTeachingAssignment, Role }: Employee) =>
    Role.RoleName === 'Giáo viên' &&
    ClassroomTeachingAssignment.some((one) => one.ClassroomId === ClassroomId);
  const found = school.staff.find(teaches) ?? school.staff[0];
  if (!found) throw new Error(`Nobody works at ${school.name}`);
  return found;
}

/**
 * Undefined in a class of one child, which then gets no older messages.
 */
function secondOfClass(school: School, { ClassroomId }: Child): Child | undefined {
  return school.childrenOf(ClassroomId)[1];
}

const FROM_PARENTS = [
  'Cô ơi, hôm nay cho con uống nhiều nước giúp mẹ nhé.',
  'Chiều nay ông ngoại đón con, cô cho con về sớm 15 phút ạ.',
  'Con hơi mệt, cô để ý giúp gia đình. Trưa nay nếu con không ăn được cơm thì cô cho con ăn cháo ạ.',
  'Gia đình gửi cô lịch tiêm của con:\nhttps://tiemchung.example/lich?be=12&mui=3\nMai con đến muộn ạ.',
];

const ROUGH_FROM_PARENTS = [
  '',
  'Con kể ở lớp có bạn "<b>Bin</b>" <script>alert(1)</script> cô xem giúp mẹ với ạ',
  'Cảmơncôrấtnhiềuvìđãchămsócconcảngàyhômnaycôvấtvảquáạaaaaaaaaaaaaaaaaa',
];

const FROM_STAFF = [
  'Hôm nay con ăn hết suất, ngủ ngon. Bố mẹ yên tâm nhé!',
  'Mai lớp mình đi dã ngoại, gia đình chuẩn bị mũ và bình nước cho con giúp cô ạ.',
  'Con để quên áo khoác ở lớp, cô đã cất trong tủ của con.',
];

/**
 * `longThread` adds a number to each, since these few texts repeat many times over its answers.
 */
const ANSWERS = [
  'Cô nhận thông tin mẹ nhé.',
  'Vâng, cô sẽ chú ý đến con. Có gì cô báo gia đình ngay.',
  'Dạ vâng ạ.',
];
