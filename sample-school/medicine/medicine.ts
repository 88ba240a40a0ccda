/*
 * Answers what a class's staff ask about medicine requests: counts for today, lists by day or
 * month, acceptance, the outcome of single doses, and a thread of answers. Handlers check query
 * and body against strict schemas, look requests up through `medicineOf(school)`, and shape the
 * reply with the helpers at the end. Changes are written straight into the objects those lookups
 * return; there is no separate save step. A request has to be accepted through Approve before
 * Confirm takes the outcome of its doses. Answers stand in two levels at most: below the request,
 * or below one of its first answers.
 */
import {
  array,
  literal,
  nullable,
  number,
  optional,
  picklist,
  strictObject,
  string,
} from 'valibot';
import { guid } from '../data/chance';
import { timeText } from '../data/days';
import type { Child } from '../data/people';
import type { Uploads } from '../files';
import { type Attachment, blank, staffAuthor, type Writing } from '../messages/conversations';
import { bodyOf, dateAs, endpoints, queryOf } from '../service/endpoints';
import { refusal } from '../service/refusal';
import { Accept, type Dose, type Instruction, isOn, medicineOf, Use } from './instructions';

/** Medicine that parents ask the school to give. */
export const medicine = endpoints();

const PATH = '/apis/g1/kids/teacher-mobile/MedicineMessages';

/** Such as 3/05/2024. */
const day = dateAs(/^[1-9]\d?\/\d\d\/\d{4}$/);
/**
 * Strict, so a query with a further key is refused and not silently ignored.
 */
const OfClass = strictObject({ classroomId: string(), medicineDate: day });
/**
 * Approve and Confirm carry their arguments in the query, so a body with any key in it fails.
 */
const Nothing = strictObject({});

// Both routes share one handler and differ in which of today's requests they count.
for (const [path, counts] of [
  ['Home', () => true],
  // Those that somebody still has to do something about.
  ['Dashboard', isOpen],
] as const) {
  medicine.get(`${PATH}/${path}`, (c) => {
    const { school } = c.var;
    const { classroomId } = queryOf(c, strictObject({ classroomId: string() }));
    const asked = medicineOf(school).on(school.childrenOf(classroomId), school.today);
    const counted = asked.filter((one) => counts(one, school.today));
    // A child with several requests appears once: three requests of two children give Total 3 and
    // two Students. The Set compares Child objects by identity, so the requests of a child must
    // share one object.
    const children = [...new Set(counted.map(({ child }) => child))];
    // The two partial counts do not overlap. For an accepted request `isOpen` comes down to a dose
    // still waiting today.
    return c.json({
      Total: counted.length,
      TotalNotApprove: counted.filter(({ Status }) => Status === Accept.no).length,
      TotalHaveNotTakeMedicine: counted.filter(
        (one) => one.Status === Accept.yes && isOpen(one, school.today),
      ).length,
      MedicineMessageAvatars: children.map(({ StudentAvatar }) => StudentAvatar).slice(0, 3),
      Students: children.map(({ StudentId, FullName }) => ({ StudentId, FullName })),
    });
  });
}

/**
 * A request not yet accepted is open whatever its doses. Otherwise a dose must be waiting on the
 * given day itself; one that waits tomorrow does not count.
 */
function isOpen({ Status, doses }: Instruction, today: string): boolean {
  return (
    Status === Accept.no || doses.some((dose) => isOn(dose, today) && dose.Status === Use.waiting)
  );
}

medicine.get(`${PATH}/ByDate`, (c) => {
  const { school } = c.var;
  const { classroomId, medicineDate } = queryOf(c, OfClass);
  const asked = medicineOf(school).covering(school.childrenOf(classroomId), medicineDate);
  return c.json({
    MedicineMessages: asked.flatMap((one) => {
      // One row per dose of that day, so a request with two doses fills two rows. TotalDay looks
      // at the whole request instead: doses on the 3rd, 3rd and 4th make 2.
      const doses = one.doses.filter((dose) => isOn(dose, medicineDate));
      // The single `undefined` keeps a request without a dose on this day in the list, as one row
      // whose dose fields are null.
      return (doses.length > 0 ? doses : [undefined]).map((dose) => ({
        ...requestRecord(one),
        TotalDay: new Set(one.doses.map(({ MedicineDate }) => MedicineDate)).size,
        MedicineStatus: dose?.Status ?? null,
        MedicineMessageDetailId: dose?.MedicineMessageDetailId ?? null,
        FullNameTakeMedicine: dose?.by?.FullName ?? null,
        GenderTakeMedicine: dose?.by?.Gender ?? null,
      }));
    }),
  });
});

medicine.get(`${PATH}/Students`, (c) => {
  const { school } = c.var;
  const { classroomId, medicineDate } = queryOf(c, OfClass);
  return c.json(
    school.childrenOf(classroomId).flatMap((child) => {
      // Requests of any month, so TotalNotApprove is not limited to the month asked for, while the
      // totals of doses are.
      const asked = medicineOf(school).of(child);
      const doses = dosesInMonth(asked, medicineDate);
      if (doses.length === 0) return [];
      const today = doses.filter((dose) => isOn(dose, school.today));
      // A waiting dose outranks the others: used and waiting give waiting. With none waiting the
      // first dose of today decides, and without a dose today the status is null.
      const waits = today.some(({ Status }) => Status === Use.waiting);
      return {
        ...nameOf(child),
        ...totals(doses),
        TotalDay: doses.length,
        TotalNotApprove: asked.filter(({ Status }) => Status === Accept.no).length,
        StatusMedicineToday: waits ? Use.waiting : (today[0]?.Status ?? null),
      };
    }),
  );
});

medicine.get(`${PATH}/InMonthByStudentId`, (c) => {
  const { school } = c.var;
  const query = queryOf(c, strictObject({ studentId: string(), medicineDate: day }));
  const child = school.child(query.studentId);
  const all = medicineOf(school).of(child);
  // A request stays whole if one of its doses falls in the month. With doses on 31 May and 1 June,
  // asking for May counts one dose in the outer totals but two in the request's own.
  const asked = all.filter((one) => dosesInMonth([one], query.medicineDate).length > 0);
  const doses = dosesInMonth(asked, query.medicineDate);
  return c.json({
    StudentId: child.StudentId,
    ...totals(doses),
    TotalDay: doses.length,
    MedicineMessageDetails: doses.map(doseRecord),
    MedicineMessages: asked.map((one) => ({
      ...requestRecord(one),
      ...totals(one.doses),
      MedicineStatus: null,
    })),
  });
});

medicine.get(`${PATH}/DetailById/:id`, (c) => {
  const id = c.req.param('id');
  const all = medicineOf(c.var.school);
  // A withdrawn request is answered with an empty 204 before `find` is tried.
  if (all.isWithdrawn(id)) return c.body(null, 204);
  const one = all.find(id);
  // Taken out of the record because this reply carries the same list under the name Attachments.
  const { MedicineMessageAttachments, ...record } = requestRecord(one);
  return c.json({
    ...record,
    ...totals(one.doses),
    Attachments: MedicineMessageAttachments,
    MedicineMessageDetails: one.doses.map(doseRecord),
  });
});

medicine.put(`${PATH}/Approve`, async (c) => {
  const { medicineMessageId } = queryOf(c, strictObject({ medicineMessageId: string() }));
  // Checked before the change, so a body that fails leaves the request as it was.
  await bodyOf(c, Nothing);
  medicineOf(c.var.school).find(medicineMessageId).Status = Accept.yes;
  return c.json(true);
});

medicine.put(`${PATH}/Confirm`, async (c) => {
  // Query values are text, hence digits in quotes here and `Number` further down.
  const status = picklist(['1', '2', '3']);
  const Query = strictObject({ medicineMessageDetailId: string(), status });
  const query = queryOf(c, Query);
  await bodyOf(c, Nothing);
  const { dose, of } = medicineOf(c.var.school).dose(query.medicineMessageDetailId);
  // Approve has to come first; until then no dose of the request can be changed.
  if (of.Status === Accept.no) throw refusal(400, 'Nobody has received the request yet');
  dose.Status = Number(query.status);
  // Setting a dose back to waiting also clears who gave it, so the lists show null again for name,
  // gender and ApproveId.
  dose.by = dose.Status === Use.waiting ? undefined : c.var.employee;
  return c.json(true);
});

medicine.get(`${PATH}/Reply/:id`, (c) =>
  c.json(medicineOf(c.var.school).find(c.req.param('id')).Messages.map(answerRecord)),
);

/**
 * Null passes but a missing key does not, unless the field is wrapped in `optional` as well.
 */
const text = nullable(string());
const Sent = strictObject({
  returnRecord: literal(true),
  model: strictObject({
    medicineMessageId: text,
    rootMessageId: string(),
    replyForId: text,
    studentId: text,
    messageContent: string(),
    creatorId: string(),
    creatorType: literal(1),
    creatorFullName: text,
    creatorRoleName: text,
    attachmentCount: number(),
    relationshipName: text,
    tavoId: text,
    attachments: array(
      strictObject({
        FileName: optional(text),
        FileId: string(),
        FileSize: optional(nullable(number())),
        Extension: optional(text),
        StorageFileType: optional(nullable(number())),
        State: picklist([0, 1, 3]),
      }),
    ),
  }),
});

medicine.post(PATH, async (c) => {
  const { school, employee } = c.var;
  const { model } = await bodyOf(c, Sent);
  if (model.medicineMessageId) throw refusal(400, 'A new answer has no id yet');
  const about = medicineOf(school).find(model.rootMessageId);
  // A null studentId is refused here too, since it equals no child's id.
  if (about.child.StudentId !== model.studentId) throw refusal(400, 'It is about another child');
  // Searches the first level alone, which keeps the thread two levels deep. `requestRecord` counts
  // on that depth.
  const answered = about.Messages.find((one) => one.StudentMessageId === model.replyForId);
  if (model.replyForId && !answered) throw refusal(400, 'replyForId must name a first answer');
  // The request's id is the same for all its answers; the log length and the clock tell them
  // apart.
  const id = guid(model.rootMessageId, 'answer', c.env.sample.log.length, Date.now());
  // Attachments must follow `blank`, whose empty list would otherwise replace them. Nothing is
  // held yet, so a file sent with State 0 is refused.
  const answer: Writing = {
    ...staffAuthor(employee),
    ...blank(id, model.messageContent, timeText(school.now())),
    Attachments: attachmentsOf(model.attachments, [], c.env.sample.uploads),
  };
  (answered ?? about).Messages.push(answer);
  return c.json(answerRecord(answer));
});

medicine.put(PATH, async (c) => {
  const { school, employee } = c.var;
  const { model } = await bodyOf(c, Sent);
  const { answer } = medicineOf(school).answer(model.medicineMessageId ?? '');
  if (answer.CreatorId !== employee.EmployeeId) throw refusal(403, 'Somebody else wrote it');
  // `attachmentsOf` can refuse, so it runs before the text and the time are touched.
  answer.Attachments = attachmentsOf(model.attachments, answer.Attachments, c.env.sample.uploads);
  answer.MessageContent = model.messageContent;
  answer.Modified = timeText(school.now());
  return c.json(answerRecord(answer));
});

medicine.delete(PATH, async (c) => {
  const { id } = await bodyOf(c, strictObject({ id: string() }));
  const { answer, among } = medicineOf(c.var.school).answer(id);
  if (answer.CreatorId !== c.var.employee.EmployeeId) throw refusal(403, 'Somebody else wrote it');
  // Removes the answer together with those below it. `among` must be the very list that holds it:
  // `indexOf` would otherwise give -1 and the last entry would go.
  among.splice(among.indexOf(answer), 1);
  return c.json(true);
});

/**
 * The result is what was sent, less State 3; a held file that is not sent drops out too. Holding A
 * and B, and sent A with 0, B with 3 and C with 1, it gives A and C.
 */
function attachmentsOf(
  sent: readonly { FileId: string; State: number }[],
  held: readonly Attachment[],
  uploads: Uploads,
): Attachment[] {
  return sent
    .filter(({ State }) => State !== 3)
    .map(({ FileId, State }) => {
      const known = held.find((one) => one.FileId === FileId);
      if (State === 0 && !known) throw refusal(400, `"${FileId}" is none of its files`);
      // A held file keeps its record and so its attachment id, even when sent with State 1.
      return (
        known ?? {
          FileId,
          FileName: `${FileId}.jpg`,
          Extension: '.jpg',
          StorageFileType: 13,
          StudentMessageAttachmentId: guid(FileId, 'attachment'),
          AttachmentUrl: uploads.addressOf(FileId),
        }
      );
    });
}

function nameOf({ StudentId, FullName, NickName, StudentAvatar, ClassName }: Child) {
  return { StudentId, FullName, NickName, AvatarUrl: StudentAvatar, ClassName };
}

/**
 * Child, doses, photos and answers are taken out so that the rest can be spread as plain fields.
 * Photo ids come from the request's id and the position, so reordering photos changes which id
 * each one has.
 */
function requestRecord({ child, doses, photos, Messages, ...request }: Instruction) {
  return {
    ...request,
    ...nameOf(child),
    MedicineMessageAttachments: photos.map((AttachmentUrl, index) => ({
      MedicineMessageAttachmentId: guid(request.MedicineMessageId, 'photo', index),
      FileId: guid(request.MedicineMessageId, 'file', index),
      AttachmentUrl,
    })),
    AttachmentCount: photos.length,
    CreatorType: 2,
    TotalComment: Messages.reduce((sum, one) => sum + 1 + one.Messages.length, 0),
  };
}

function doseRecord({ by, ...dose }: Dose) {
  return { ...dose, ApproveId: by?.EmployeeId ?? null };
}

/**
 * MedicineMessageId is the answer's own id here, not that of the request. An empty thread becomes
 * null. Keep to one parameter: `map` also passes the index, which would land in a second one.
 */
function answerRecord({
  StudentMessageId,
  Attachments,
  Messages,
  likes,
  ...answer
}: Writing): object {
  return {
    ...answer,
    MedicineMessageId: StudentMessageId,
    MedicineMessageAttachments: Attachments.map(({ FileId, AttachmentUrl, ...file }) => ({
      MedicineMessageAttachmentId: file.StudentMessageAttachmentId,
      FileId,
      AttachmentUrl,
    })),
    Messages: Messages.length ? Messages.map(answerRecord) : null,
  };
}

/**
 * The first seven characters are year and month: 2024-05-03 gives 2024-05. `isOn` is handed a
 * month here and a whole day elsewhere, so it has to take both.
 */
function dosesInMonth(asked: readonly Instruction[], anyDay: string): Dose[] {
  const month = anyDay.slice(0, 7);
  return asked.flatMap(({ doses }) => doses.filter((dose) => isOn(dose, month)));
}

/**
 * Counts doses, not days, despite the keys: two used and one waiting give 2, 0 and 1, even if all
 * fall on one day.
 */
function totals(doses: readonly Dose[]) {
  const count = (status: number) => doses.filter(({ Status }) => Status === status).length;
  return {
    TotalDayTakeMedicine: count(Use.used),
    TotalDayDontTakeMedicine: count(Use.notUsed),
    TotalDayHaveNotTakeMedicine: count(Use.waiting),
  };
}
