import type { Host } from '#platform/host.ts';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { Classroom, CommentCriterion, Employee, Holiday, SchoolOption } from './records';
import type { Session } from './session';

/** Reads again what the screens take from the session: the teacher, the school's options … */
export async function syncSessionData(service: Service, session: Session, host: Host) {
  if (!session.isLoggedIn) return;
  const optionsReply = fetchOptions(service);
  optionsReply.catch(() => undefined);

  session.saveTeacher(await fetchTeacherInfo(service));
  host.call('updateTeacherInfo', session.teacher);

  const options = await optionsReply;
  session.storage.write('cacheDbOption', options);
  host.call('UpdateDBOption', hostForm(options));
  host.call('selectedClassAssignment', session.classroom);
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
  const reply = list(Classroom);
  const classes = await service.get('business', 'teacher-mobile/Classrooms/All', { reply });
  session.storage.write('cacheAllClass', classes);
}

/** The host knows some of the options by other names. */
function hostForm({ LearningSatuday, AttendanceSetup, ...rest }: SchoolOption) {
  return {
    LearningSaturday: LearningSatuday ?? null,
    IsCommentApprovalRequired: rest.IsCommentApprovalRequired ?? null,
    IsPostApprovalRequired: rest.IsPostApprovalRequired ?? null,
    IsEvaluationApprovalRequired: rest.IsEvaluationApprovalRequired ?? null,
    LearningTime: rest.LearningTime ?? null,
    AttendanceMethod: AttendanceSetup ?? null,
    IsAutoNotificationAttendance: rest.IsAutoNotificationAttendance ?? null,
    LinkPolicyAttachment: rest.LinkPolicyAttachment ?? null,
    AllowTeacherAttendanceWholeSchool: rest.AllowTeacherAttendanceWholeSchool ?? null,
    EmployeeAttendanceMethod: rest.EmployeeAttendanceMethod ?? null,
    EmployeeAttendanceArrivalTimeDefault: rest.EmployeeAttendanceArrivalTimeDefault ?? null,
    EmployeeAttendanceDepartureTimeDefault: rest.EmployeeAttendanceDepartureTimeDefault ?? null,
    IsTagWarning: rest.IsTagWarning ?? null,
    PostLoadOrder: rest.PostLoadOrder ?? null,
  };
}
