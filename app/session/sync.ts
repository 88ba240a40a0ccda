import type { Host } from '#platform/host.ts';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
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
    .then((holidays) => session.storage.write('cacheHolidayList', holidays))
    .catch((error) => console.debug('No holidays:', error));
}

/** All classes of the school, for the pickers of those who may see them all. */
export async function refreshSchoolClasses(service: Service, session: Session) {
  const reply = Classrooms;
  await service
    .get('business', 'teacher-mobile/Classrooms/All', { reply })
    .then((classes) => session.storage.write('cacheAllClass', classes))
    .catch((error) => console.debug('No classes of the school:', error));
}
