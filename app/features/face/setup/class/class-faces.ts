/*
 * Holds the state behind the list of a class: which class, what is searched, and the children as
 * last loaded. The loader is keyed by the id of the class, so picking another class means setting
 * it and then refreshing. The counts and the sorted rows are derived from the loaded list and are
 * never stored, which keeps them in step with it.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, WHOLE_SCHOOL_ID, wholeSchool } from '#session/records.ts';
import { Loader } from '#state/loader.ts';
import { nameMatches } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { pickClass } from '#ui/lists/pick-class.tsx';
import { ALL_POSES } from '../poses';
import { type ChildFaces, needRenewal } from '../records';
import { fetchClassFaces } from '../requests';
import { faceRoutes } from '../routes';

/** Whose faces of a class are set up. */
export class ClassFaces {
  classroom: Classroom;
  search = '';
  readonly all: Loader<string | undefined, ChildFaces[]>;

  constructor(readonly app: App) {
    // This getter can be used so early because the parameter property app is set before the body
    // of the constructor runs.
    this.classroom = this.choosesClass ? wholeSchool : app.session.classroom;
    this.all = new Loader(async (classroomId, signal) =>
      classroomId ? fetchClassFaces(app.service, classroomId, signal) : [],
    );
    // autoBind lets the page pass the methods on as bare handlers. With deep off, only the
    // replacing of a field is noticed, not a change inside a list or row.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get choosesClass(): boolean {
    return this.app.area === 'branch';
  }

  get hasClasses(): boolean {
    return this.classroom.ClassroomId === WHOLE_SCHOOL_ID;
  }

  start() {
    return this.refresh();
  }

  refresh() {
    return this.all.load(this.classroom.ClassroomId);
  }

  /** Of the whole class, whatever is searched. */
  get counts(): { done: number; old: number; all: number } | undefined {
    const { value } = this.all;
    const old = value?.filter(({ settings }) => needRenewal(settings)).length ?? 0;
    // A child with a full set of which one photo is old counts as done and as old, so the two can
    // add up to more than all.
    return value && { done: value.filter(isSetUp).length, old, all: value.length };
  }

  /** Those whose photos are missing or old come first. */
  get children(): readonly ChildFaces[] {
    const found = (this.all.value ?? []).filter(({ child }) =>
      nameMatches(this.search, child.fullName, child.nickName),
    );
    // Both filters keep the order of the loaded list within their group.
    return [...found.filter((faces) => !isReady(faces)), ...found.filter(isReady)];
  }

  searchFor(text: string) {
    this.app.analytics.log('Cài đặt', 'Cài đặt nhận diện', 'Tìm kiếm');
    this.search = text;
  }

  async chooseClass() {
    const { app } = this;
    const classroom = await pickClass(app, {
      title: t('choose_class'),
      classes: () => app.session.schoolClassChoices(),
      selected: this.classroom,
    });
    if (!classroom) return;
    // Has to be set before the refresh, which reads the id from here.
    this.classroom = classroom;
    await this.refresh();
  }

  open(faces: ChildFaces) {
    // Passes the row object itself, since ownerOf finds the shared owner by its identity; a copy
    // would get a new owner.
    void this.app.navigator.open(faceRoutes[this.app.area].child, { faces });
  }

  openHelp() {
    this.app.analytics.log('Cài đặt', 'Cài đặt nhận diện', 'Hỗ trợ');
    this.app.platform.device.openOutside(this.app.platform.settings.links.faceHelp);
  }
}

function isSetUp({ count }: ChildFaces): boolean {
  return count >= ALL_POSES;
}

export function isReady(faces: ChildFaces): boolean {
  return isSetUp(faces) && !needRenewal(faces.settings);
}
