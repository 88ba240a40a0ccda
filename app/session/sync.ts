import { when } from 'mobx';
import type { Host } from '#platform/host.ts';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { readServerTime } from '#text/dates.ts';
import { hostClassroom, hostOptions, hostTeacher } from './host-records';
import { Classrooms, CommentCriterion, Employee, Holiday, SchoolOption } from './records';
import type { Session } from './session';

/** Reads again what the screens take from the session: the teacher, the school's options … */
export async function syncSessionData(service: Service, session: Session, host: Host) {
  if (!session.isLoggedIn) return;
  const optionsReply = fetchOptions(service);
  optionsReply.catch(() => undefined);

  session.saveTeacher(await fetchTeacherInfo(service));
  host.call('updateTeacherInfo', hostTeacher(session.teacher));

  const options = await optionsReply;
  session.storage.write('cacheDbOption', options);
  host.call('UpdateDBOption', hostOptions(options));
  host.call('selectedClassAssignment', hostClassroom(session.classroom));
  void refreshCommentCriteria(service, session);
}

export function fetchTeacherInfo(service: Service) {
  return service.get('business', 'teacher-mobile/Systems/TeacherInfo/v2', { reply: Employee });
}

function fetchOptions(service: Service) {
  return service.get('business', 'teacher-mobile/DbOptions/System', { reply: SchoolOption });
}

async function refreshCommentCriteria(service: Service, session: Session) {
  const reply = list(CommentCriterion);
  await service
    .get('comment', 'teacher-mobile/CommentCriterias', { reply })
    .then((criteria) => session.storage.write('cacheCommentCriteria', criteria))
    .catch((error) => console.debug('No comment criteria:', error));
}

export async function refreshHolidays(service: Service, session: Session) {
  const reply = list(Holiday);
  await service
    .get('business', 'teacher-mobile/Holidays/CurrentYear', { reply })
    .then((told) => {
      // It tells only those of this year, and in January one still looks at December.
      const lastYear = new Date().getFullYear() - 1;
      const ids = new Set(told.map(({ HolidayId }) => HolidayId));
      const known = session.storage.read('cacheHolidayList') ?? [];
      const kept = known.filter(
        ({ HolidayId, FromDate }) =>
          readServerTime(FromDate)?.getFullYear() === lastYear && !ids.has(HolidayId),
      );
      session.storage.write('cacheHolidayList', [...told, ...kept]);
    })
    .catch((error) => console.debug('No holidays:', error));
}

/** All classes of the school, for those who may see them all. */
export async function refreshSchoolClasses(service: Service, session: Session) {
  await readSchoolClasses(service, session).catch((error) =>
    console.debug('No classes of the school:', error),
  );
}

/** Waits for them where they are still missing; fails when they can't be read. */
export async function needSchoolClasses(service: Service, session: Session) {
  // A school may have none.
  const areHere = () => session.storage.read('cacheAllClass') !== undefined;
  // Those that the start has asked for may come first.
  if (!areHere()) await Promise.race([when(areHere), readSchoolClasses(service, session)]);
}

async function readSchoolClasses(service: Service, session: Session) {
  const options = { reply: Classrooms };
  const classes = await service.get('business', 'teacher-mobile/Classrooms/All', options);
  session.storage.write('cacheAllClass', classes);
}
