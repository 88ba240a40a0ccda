/*
 * Answers the app's questions about the session's school, employee and user, mostly straight from
 * what the request's context holds. The routes for versions, devices and log lines check the body
 * and give a fixed answer without storing anything. The agreements are the one thing that changes
 * here: accepting adds ids to the user's set, and the next listing reads its Status from there.
 */
import { literal, null_, nullable, optional, strictObject, string } from 'valibot';
import { guid } from '../data/chance';
import { perSchool } from '../school';
import { bodyOf, endpoints } from '../service/endpoints';
import { refusal } from '../service/refusal';

/** What the app reads about the school and its own user, and what it tells about the device. */
export const systems = endpoints();

systems.get('/apis/g1/kids/teacher-mobile/Systems/TeacherInfo/v2', (c) => c.json(c.var.employee));
systems.get('/apis/g1/kids/teacher-mobile/DbOptions/System', (c) => c.json(c.var.school.options));
systems.get('/apis/g1/kids/teacher-mobile/Holidays/CurrentYear', (c) =>
  c.json(c.var.school.holidays),
);
systems.get('/apis/g1/kids/teacher-mobile/Classrooms/All', (c) => c.json(c.var.school.classrooms));
systems.get('/apis/g1/kids/teacher-mobile/CommentCriterias', (c) =>
  c.json(criteriaOf(c.var.school)),
);

/** What a comment on a child can be about. */
export const criteriaOf = perSchool((school) =>
  Object.entries(CRITERIA).map(([name, key]) => ({
    CommentCriteriaId: guid(school.id, 'criterion', key),
    CommentCriteriaName: name,
    DictionaryKey: key,
  })),
);
/**
 * The order here is the order of the list. Each number goes into the guid together with the
 * school's id, so changing a number also changes the CommentCriteriaId.
 */
const CRITERIA = {
  'Nhận xét chung': 1,
  'Ăn uống': 2,
  'Học tập': 3,
  'Giấc ngủ': 4,
  'Vệ sinh cá nhân': 5,
  'Sức khỏe': 6,
};

const Version = strictObject({ CurrentVersion: string(), Platform: literal(1) });
systems.post('/apis/g1/kids/teacher-mobile/Systems/NewVersion', async (c) => {
  // Read for the check alone: a missing or extra key, or another Platform than 1, doesn't get
  // through.
  await bodyOf(c, Version);
  return c.json({ IsUpdateNewVersion: false, IsForceUpdate: false });
});

const Device = strictObject({ DeviceType: literal(1), DeviceToken: string() });
systems.post('/apis/platform/notification/Devices', async (c) => {
  await bodyOf(c, Device);
  return c.json(true);
});

/**
 * Stricter than the schema for adding a device: UserID has to be there and be null, and the
 * numbers have to be exactly these.
 */
const DeviceOfBefore = strictObject({
  UserID: null_(),
  DeviceToken: nullable(string()),
  DeviceType: literal(1),
  DeviceStatus: literal(0),
  AppType: literal(2),
  UserType: literal(2),
});
systems.delete('/apis/platform/notification/Devices', async (c) => {
  await bodyOf(c, DeviceOfBefore);
  return c.json(true);
});

const LogLine = strictObject({ level: literal(2), message: string() });
systems.post('/apis/platform/ElkMobiles', async (c) => {
  await bodyOf(c, LogLine);
  return c.json(true);
});

/**
 * The listing and the Acceptance schema share these ids, so what the app accepts is what it was
 * shown.
 */
const TERMS = guid('terms of service');
const PRIVACY = guid('privacy');

systems.get('/apis/platform/Agreements', (c) => {
  const { account, agreements } = c.var.user;
  // Status is 0 while the account has agreements pending and this id is not yet accepted,
  // otherwise 1. If such a user has accepted the terms alone, the terms have 1 and the privacy
  // document has 0.
  const document = (Id: string, name: string) => ({
    Id,
    Uri: `/sample/documents/${name}`,
    Version: '2',
    ChangeSet: '',
    PublishDate: '2025-01-01T00:00:00',
    Status: account.agreementsPending && !agreements.has(Id) ? 0 : 1,
  });
  return c.json({
    TermsOfService: document(TERMS, 'terms-of-service'),
    Privacy: document(PRIVACY, 'privacy'),
  });
});

const Acceptance = strictObject({
  TermsOfServiceId: optional(literal(TERMS)),
  PrivacyId: optional(literal(PRIVACY)),
  TavoIdKey: string(),
  ConfirmationDate: string(),
  LastName: optional(string()),
  FirstName: optional(string()),
});
systems.post('/apis/platform/Agreements/AgreementAccept', async (c) => {
  const { TermsOfServiceId, PrivacyId, TavoIdKey } = await bodyOf(c, Acceptance);
  if (TavoIdKey !== c.var.user.id) throw refusal(400, 'TavoIdKey is not that of the user');
  // Either id may be missing, so one document can be accepted without the other. Accepting twice
  // changes nothing, as the ids are kept in a set.
  for (const id of [TermsOfServiceId, PrivacyId]) if (id) c.var.user.agreements.add(id);
  return c.json(true);
});

systems.get('/sample/documents/:name/*', (c) =>
  c.html(`<!doctype html><title>Sample</title><h1>${DOCUMENTS[c.req.param('name')] ?? ''}</h1>`),
);
/**
 * The keys are the last part of a document's Uri. A name without an entry gives a page with an
 * empty heading instead of an error.
 */
const DOCUMENTS: Record<string, string> = {
  'terms-of-service': 'Thỏa thuận sử dụng',
  privacy: 'Chính sách quyền riêng tư',
  'storage-policy': 'Chính sách lưu trữ video/ảnh',
  identity: 'Tavo ID',
  'identity-help': 'Tìm hiểu về Tavo ID',
  'identity-privacy': 'Lịch sử xác nhận',
  questions: 'Câu hỏi thường gặp',
  'face-help': 'Thiết lập khuôn mặt',
};
