/*
 * Lists which people have face settings and lets them be added or changed, for children and for
 * the signed-in employee. The settings live in the lists that faceConfigsOf hands out; save
 * changes these lists in place, and the reading routes and isSetUp see the result at once. Photos
 * are kept apart from them, so nothing here adds or removes one.
 */
import { array, literal, optional, picklist, strictObject, string } from 'valibot';
import { detailOf } from '../attendance/attendance-records';
import { guid } from '../data/chance';
import { readDay, timeText } from '../data/days';
import type { School } from '../school';
import { bodyOf, endpoints } from '../service/endpoints';
import { refusal } from '../service/refusal';
import { type FaceConfig, faceConfigsOf, isSetUp, POSES } from './faces';

/** Whose faces are set up, as the school service notes it. */
export const faceConfigs = endpoints();

const SCHOOL = '/apis/g1/kids/teacher-mobile';

// Asking for the settings also creates the initial ones of a child not asked for before. A child
// without any has a count of 0, an empty list and null for Modified.
faceConfigs.get(`${SCHOOL}/AttendanceFaceConfigs/Classroom/:id`, (c) => {
  const { school } = c.var;
  return c.json(
    school.childrenOf(c.req.param('id')).map((child) => {
      const details = faceConfigsOf(school, child.StudentId);
      return {
        StudentId: child.StudentId,
        FullName: child.FullName,
        NickName: child.NickName,
        Gender: child.Gender,
        AvatarUrl: child.StudentAvatar,
        FaceConfigCount: details.length,
        Modified: details.at(-1)?.Modified ?? null,
        FaceConfigDetails: details,
        ClassName: child.ClassName,
      };
    }),
  );
});

faceConfigs.get(`${SCHOOL}/AttendanceFaceConfigs/TotalStudentNotSetupFace/:id`, (c) => {
  const { school } = c.var;
  const children = school.childrenOf(c.req.param('id'));
  const missing = children.filter(({ StudentId }) => !isSetUp(school, StudentId));
  return c.json({ TotalStudentNotSetupFace: missing.length, TotalStudent: children.length });
});

// Answers true whatever is sent: no message goes out and nothing is noted.
faceConfigs.post(`${SCHOOL}/AttendanceFaceConfigs/NotificationStudentNotSetupFace`, (c) =>
  c.json(true),
);

/**
 * Only the names in POSES pass, in exactly their spelling; "frontal" is refused.
 */
const pose = picklist(POSES);
const OfChild = strictObject({
  Model: strictObject({
    StudentId: string(),
    FaceType: pose,
    AttendanceFaceConfigId: optional(string()),
  }),
  ReturnRecord: literal(true),
});
/**
 * The same setting as for a child, but flat and with other names: RefId stands for StudentId and
 * FaceAngleData for FaceType. Both end up in save.
 */
const OfStaff = strictObject({
  RefId: string(),
  FaceAngleData: pose,
  UserType: literal(1),
  AttendanceFaceConfigId: optional(string()),
});
// POST and PUT share their handlers; the method is passed on because save treats a missing setting
// differently for each.
for (const method of ['POST', 'PUT'] as const) {
  faceConfigs.on(method, `${SCHOOL}/AttendanceFaceConfigs`, async (c) => {
    const { StudentId, FaceType, AttendanceFaceConfigId } = (await bodyOf(c, OfChild)).Model;
    c.var.school.child(StudentId);
    return c.json(save(c.var.school, method, StudentId, FaceType, AttendanceFaceConfigId));
  });
  faceConfigs.on(method, `${SCHOOL}/AttendanceFaceConfigV2s/v2`, async (c) => {
    const { RefId, FaceAngleData, AttendanceFaceConfigId } = await bodyOf(c, OfStaff);
    // Employees can only set up themselves, so the id in the body must be that of the one who
    // asks.
    if (RefId !== c.var.employee.EmployeeId) throw refusal(400, `RefId is "${RefId}"`);
    return c.json(save(c.var.school, method, RefId, FaceAngleData, AttendanceFaceConfigId));
  });
}

/** A setting is made once for each pose, and only its own person's can be changed. */
function save(
  school: School,
  method: 'POST' | 'PUT',
  StudentId: string,
  FaceType: string,
  id: string | undefined,
): FaceConfig {
  // This is the stored list itself, not a copy, which is why the push and the assignment below
  // last.
  const configs = faceConfigsOf(school, StudentId);
  // The search covers this person's settings only, so an id that belongs to somebody else is not
  // found. PUT then ends with 404, while POST goes on and adds a new setting.
  const old = configs.find((one) => one.AttendanceFaceConfigId === id);
  if (method === 'PUT' && !old) throw refusal(404, `${StudentId} has no face setting "${id}"`);
  const Modified = timeText(school.now());
  // The setting keeps its id and its place in the list; only pose and time change. A POST with a
  // known id ends here as well.
  if (old) return Object.assign(old, { FaceType, Modified });
  // The length of the list goes into the id, so two settings added one after the other get
  // different ones.
  const made = {
    AttendanceFaceConfigId: guid(StudentId, 'new', configs.length),
    StudentId,
    FaceType,
  };
  configs.push({ ...made, Modified });
  return { ...made, Modified };
}

/** For those whom the face service has named; it may know people who are no children here. */
faceConfigs.post(`${SCHOOL}/Students/ByListId`, async (c) => {
  const { school } = c.var;
  const ids = await bodyOf(c, array(string()));
  const day = readDay(c.req.query('filterDate') ?? school.today);
  // The answer follows the school's order, not that of the ids. Unknown ids are left out without
  // an error, and one sent twice gives one record.
  const found = school.children.filter(({ StudentId }) => ids.includes(StudentId));
  return c.json(found.map((child) => detailOf(school, child, day)));
});
