import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, WHOLE_SCHOOL_ID, wholeSchool } from '#session/records.ts';
import { type StudentSummary, studentSummary } from '#session/students.ts';
import { refreshMissing } from '#shell/area.ts';
import { chooseOwnClass } from '#shell/choose-own-class.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { pickClass } from '#ui/lists/pick-class.tsx';
import { type ClassroomMessageItem, MessageReadFilter } from '../records';
import { fetchClassMessages, fetchOwnClassMessages } from '../requests';
import { type Look, messageRoutes } from '../routes';

interface Kind {
  look: Look;
  search?: '/reminderSearch' | '/reminderSearchV2' | '/reminderSearchNew';
  /** Whether one can see the unread or the read ones alone. */
  filters?: boolean;
  /** Whether it tells the day and how many are unread. */
  counts?: boolean;
  /** The classes that one can choose from. */
  classes?: 'own' | 'school';
  /** Under which name its use is reported. */
  feature: string;
}

/** The four pages that list the conversations of a class. */
const kinds = {
  '/reminder': {
    look: 'classic',
    search: '/reminderSearch',
    filters: true,
    classes: 'own',
    feature: 'Tin nhắn',
  },
  '/reminder-clone': {
    look: 'classic',
    search: '/reminderSearchV2',
    filters: true,
    classes: 'school',
    feature: 'Tin nhắn',
  },
  '/teacher-new/managementMessage': {
    look: 'newer',
    search: '/reminderSearchNew',
    feature: 'Đơn xin nghỉ',
  },
  '/facility-management/managementMessage': {
    look: 'newer',
    counts: true,
    classes: 'school',
    feature: 'Tin nhắn',
  },
} satisfies Record<string, Kind>;
export type ConversationsRoute = keyof typeof kinds;

export interface ConversationsArgs {
  classroomId?: string;
}

/** The children of a class, or of the school, each with the newest message. */
export class Conversations {
  readonly rows: Loader<{ classroomId: string; filter: MessageReadFilter }, ClassroomMessageItem[]>;
  readFilter: MessageReadFilter = MessageReadFilter.all;
  classroom: Classroom;
  readonly kind: Kind;

  constructor(
    readonly app: App,
    route: ConversationsRoute,
    { classroomId }: ConversationsArgs,
  ) {
    this.kind = kinds[route];
    const own = classroomId ? { ClassroomId: classroomId } : app.session.classroom;
    this.classroom = this.kind.classes === 'school' ? wholeSchool : own;
    const fetch = route === '/reminder' ? fetchOwnClassMessages : fetchClassMessages;
    this.rows = new Loader(async (of, signal) =>
      // A teacher without a class has nobody to write to.
      of.classroomId ? fetch(app.service, of, signal) : [],
    );
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    this.log('Xem danh sách');
    return this.refresh();
  }

  refresh() {
    const { ClassroomId = '' } = this.classroom;
    // To find the class of a child by its name.
    if (this.showsClasses) refreshMissing(this.app);
    return this.rows.load({ classroomId: ClassroomId, filter: this.readFilter });
  }

  get look(): Look {
    return this.kind.look;
  }

  /** Among the whole school each child needs its class beside its name. */
  get showsClasses(): boolean {
    return this.classroom.ClassroomId === WHOLE_SCHOOL_ID;
  }

  get unreadCount(): number | undefined {
    return this.rows.value?.filter(({ IsRead }) => !IsRead).length;
  }

  filter(readFilter: MessageReadFilter) {
    this.readFilter = readFilter;
    void this.refresh();
  }

  get choosesClass(): boolean {
    const { classes } = this.kind;
    return classes === 'school' || (classes === 'own' && this.app.session.classes.length > 1);
  }

  async chooseClass(): Promise<void> {
    const chosen = await (this.kind.classes === 'own'
      ? chooseOwnClass(this.app, this.classroom)
      : this.chooseSchoolClass());
    if (!chosen) return;
    this.log('Lọc theo lớp');
    this.show(chosen);
  }

  private async chooseSchoolClass(): Promise<Classroom | undefined> {
    const { app, classroom, look } = this;
    const chosen = await pickClass(app, {
      title: t('choose_class'),
      classes: () => app.session.schoolClassChoices({ subClasses: look === 'classic' }),
      selected: classroom,
    });
    // Whoever chooses a main class in the classic list goes on with it elsewhere.
    if (look === 'classic' && chosen && app.session.schoolClasses().includes(chosen)) {
      app.storage.write('classroomAssignment', chosen);
    }
    return chosen;
  }

  private show(classroom: Classroom) {
    this.classroom = classroom;
    void this.refresh();
  }

  async open(student: StudentSummary): Promise<void> {
    await this.app.navigator.open(messageRoutes[this.look].student, { argumentStudent: student });
  }

  openRow(row: ClassroomMessageItem): Promise<void> {
    // Among the whole school, the row has but the name of its class.
    const classroom = this.showsClasses
      ? this.app.session.schoolClasses().find(({ ClassName }) => ClassName === row.ClassName)
      : this.classroom;
    return this.open(studentSummary({ ...row, ClassroomId: classroom?.ClassroomId }));
  }

  async search(): Promise<void> {
    const { app, kind } = this;
    if (!kind.search) return;
    if (this.look === 'newer') this.log('Tìm kiếm');
    const student = await app.navigator.open(kind.search, { argumentClassroom: this.classroom });
    if (student) await this.open(student);
  }

  async compose(): Promise<void> {
    const { navigator } = this.app;
    const { recipient, compose } = messageRoutes[this.look];
    const among = { argumentClassroom: this.classroom };
    const student = await navigator.open(recipient, among);
    if (student) await navigator.open(compose, { ...among, argumentStudent: student });
  }

  private log(action: string) {
    this.app.analytics.log('Tương tác', this.kind.feature, action);
  }
}
