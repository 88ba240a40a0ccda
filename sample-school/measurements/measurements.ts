/*
 * Serves the measuring periods and their lines from the school's book and converts them into the
 * records that clients get. Handlers check their input, fetch a period or line, which refuses
 * unknown ids with a 404, and change those objects in place, so a change shows in the next
 * request. Period and Line never go out as they are: they refer to each other in a circle that
 * JSON cannot write, so periodRecord and lineRecord pick the fields.
 */
import {
  literal,
  maxValue,
  minValue,
  null_,
  nullable,
  number,
  pipe,
  regex,
  strictObject,
  strictTuple,
  string,
  transform,
} from 'valibot';
import { bodyOf, endpoints, pageOf, paging, queryOf } from '../service/endpoints';
import { ageStandards, heightStandard } from './growth-standards';
import {
  bmiOf,
  type Line,
  type MeasurementBook,
  measurementsOf,
  monthsOld,
  type Period,
  statusOf,
} from './measurement-book';

/** The height and weight of the children, and what is normal at their age. */
export const measurements = endpoints();

const PATH = '/apis/g1/kids/teacher-mobile';
const PERIODS = `${PATH}/Measurements`;
const DETAILS = `${PATH}/MeasurementDetails`;
const PHOTOS = 3;

measurements.get(`${PERIODS}/paging`, (c) => {
  const { classId, ...page } = queryOf(c, strictObject({ classId: string(), ...paging }));
  const all = measurementsOf(c.var.school).ofClass(c.var.school.classroom(classId).ClassroomId);
  // Counted over the whole class before paging, so the totals do not depend on the page asked for.
  const notify = all.filter(({ isSent }) => isSent).length;
  return c.json({
    data: pageOf(all, page).map(periodRecord),
    total: [{ total: all.length, notify, notNotify: all.length - notify }],
  });
});

const OfPeriod = strictObject({ measurementId: string() });

measurements.get(`${PERIODS}/detail`, (c) => {
  const book = measurementsOf(c.var.school);
  const { lines } = book.period(queryOf(c, OfPeriod).measurementId);
  return c.json(lines.map((line) => lineRecord(book, line)));
});

measurements.post(`${PERIODS}/notify`, async (c) => {
  const period = measurementsOf(c.var.school).period(queryOf(c, OfPeriod).measurementId);
  // The body has no content to use, but it is checked before anything changes, so a bad request
  // marks nothing as sent.
  await bodyOf(c, strictObject({}));
  period.isSent = true;
  // A line without any value is not marked as sent, although its period is. This also sets lines
  // back to unsent if they have become empty since.
  for (const line of period.lines) line.isSent = !!line.Height || !!line.Weight;
  return c.json(true);
});

const whole = (least: number, most: number) => pipe(number(), minValue(least), maxValue(most));
/**
 * A batch here is exactly one new period. Ids, name and counts have to be null, since the server
 * makes them. The date is kept as text, with milliseconds and no time zone.
 */
const NewPeriod = strictTuple([
  strictObject({
    ignores: strictTuple([]),
    model: strictObject({
      MeasurementPeriodId: null_(),
      MeasurementPeriodName: null_(),
      MeasurementDate: pipe(string(), regex(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}$/)),
      MeasurementMonth: whole(1, 12),
      MeasurementYear: whole(2000, 2100),
      ClassroomId: string(),
      ...{ NumStudent: null_(), NumStudentMeasure: null_(), IsNotified: null_() },
      State: literal(1),
    }),
    returnRecord: literal(true),
    State: literal(1),
  }),
]);

measurements.post(`${PERIODS}/batch`, async (c) => {
  const [{ model }] = await bodyOf(c, NewPeriod);
  const { MeasurementDate: date, MeasurementYear: year, MeasurementMonth: month } = model;
  const { ClassroomId } = c.var.school.classroom(model.ClassroomId);
  const created = measurementsOf(c.var.school).create(ClassroomId, date, year, month);
  return c.json([periodRecord(created)]);
});

measurements.delete(PERIODS, async (c) => {
  const book = measurementsOf(c.var.school);
  const period = book.period((await bodyOf(c, strictObject({ id: string() }))).id);
  // Compares objects, so just the period found goes. Its lines are held only by the period and
  // leave the book with it, also for the histories of the children.
  book.periods = book.periods.filter((one) => one !== period);
  return c.body(null);
});

/**
 * Query values are text. The pattern refuses zero, signs and leading zeros before the conversion:
 * "7" becomes 7, "07" is refused.
 */
const count = pipe(string(), regex(/^[1-9]\d*$/), transform(Number));
const OfMonth = strictObject({ classroomId: string(), month: count, year: count });

measurements.get(`${PERIODS}/Dashboard`, (c) => {
  const { classroomId, month, year } = queryOf(c, OfMonth);
  // If a month has several periods, this finds the one created last, as the book has the newest in
  // front.
  const period = measurementsOf(c.var.school)
    .ofClass(classroomId)
    .find((one) => one.MeasurementMonth === month && one.MeasurementYear === year);
  const photos = period?.lines.filter(isMeasured).map(({ child }) => child.StudentAvatar);
  // A month without a period is not an error; the reply is then an empty object.
  return c.json(period ? { ...periodRecord(period), AvatarList: photos?.slice(0, PHOTOS) } : {});
});

/**
 * Null clears a value. Zero is refused, so a lacking value can't be sent as 0, though the book
 * itself may hold one.
 */
const measure = nullable(pipe(number(), minValue(0.1), maxValue(300)));
const SavedLine = strictObject({
  ignores: strictTuple([]),
  returnRecord: literal(true),
  model: strictObject({
    studentId: string(),
    measurementDetailId: string(),
    weight: measure,
    height: measure,
  }),
});

measurements.put(DETAILS, async (c) => {
  const book = measurementsOf(c.var.school);
  const { model } = await bodyOf(c, SavedLine);
  const line = book.line(model.measurementDetailId, model.studentId);
  // The parents don't know the new value yet.
  Object.assign(line, { Height: model.height, Weight: model.weight, isSent: false });
  return c.json(lineRecord(book, line));
});

/**
 * Kept as plain fields so that the chart can add its type to them.
 */
const ofLine = { measurementDetailId: string(), studentId: string() };
const OfLine = strictObject(ofLine);

measurements.get(`${DETAILS}/detail-student`, (c) => {
  const book = measurementsOf(c.var.school);
  const { measurementDetailId, studentId } = queryOf(c, OfLine);
  const line = book.line(measurementDetailId, studentId);
  // The old values are taken out here so that they stay out of the reply, which has the
  // differences in their place.
  const { Height, Weight, OldHeight, OldWeight, ...record } = lineRecord(book, line);
  // With no earlier value, or none now, the growth is 0 rather than null: 102 after 100 gives 2, a
  // first measurement gives 0.
  const growth = (now: number | null, old: number | null) => (now && old ? now - old : 0);
  return c.json({
    ...record,
    ...{ Height, Weight },
    DiffHeight: growth(Height, OldHeight),
    DiffWeight: growth(Weight, OldWeight),
  });
});

measurements.get(`${DETAILS}/chart`, (c) => {
  const book = measurementsOf(c.var.school);
  // These digits must match the keys of ageStandards; a new kind of chart needs both.
  const type = pipe(string(), regex(/^[014]$/));
  const query = queryOf(c, strictObject({ ...ofLine, type }));
  const line = book.line(query.measurementDetailId, query.studentId);
  return c.json({
    StandardEntities: ageStandards[query.type]?.(),
    MeasurementDetails: book.history(line).map((one) => ({
      ...{ Weight: one.Weight, Height: one.Height, BMI: bmiOf(one) },
      MeasurementStatus: statusOf(one),
      IsNotified: Number(one.isSent),
      MeasurementMonth: one.period.MeasurementMonth,
      MeasurementYear: one.period.MeasurementYear,
    })),
  });
});

measurements.get(`${DETAILS}/chart-hw`, (c) => {
  const { measurementDetailId, studentId } = queryOf(c, OfLine);
  // Called only so that an unknown line is refused; the curve is the same for every child.
  measurementsOf(c.var.school).line(measurementDetailId, studentId);
  return c.json(heightStandard());
});

function periodRecord({ lines, isSent, ...period }: Period) {
  return {
    ...period,
    NumStudent: lines.length,
    NumStudentMeasure: lines.filter(isMeasured).length,
    IsNotified: Number(isSent),
  };
}

function isMeasured({ Height, Weight }: Line): boolean {
  // One of the two values is enough to count as measured.
  return !!Height || !!Weight;
}

function lineRecord(book: MeasurementBook, line: Line) {
  const { child, period, Height, Weight, MeasurementDetailId } = line;
  // The history starts with the line itself, which has to go, or it would be its own old value.
  // Old height and old weight are then looked up separately and may come from different periods:
  // if the last one has only a height, the weight is taken from further back.
  const [, ...earlier] = book.history(line);
  return {
    Fullname: child.FullName,
    NickName: child.NickName,
    StudentAvatar: child.StudentAvatar,
    DateOfBirth: child.DateOfBirth,
    Gender: child.Gender,
    NumMonth: monthsOld(child, new Date(period.MeasurementDate)),
    MeasurementDetailId,
    MeasurementPeriodId: period.MeasurementPeriodId,
    StudentId: child.StudentId,
    ClassroomId: child.ClassroomId,
    ...{ Height, Weight, BMI: bmiOf(line) },
    OldHeight: earlier.find((one) => one.Height)?.Height ?? null,
    OldWeight: earlier.find((one) => one.Weight)?.Weight ?? null,
    MeasurementStatus: statusOf(line),
    IsNotified: Number(line.isSent),
  };
}
