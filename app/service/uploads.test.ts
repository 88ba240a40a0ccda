/*
 * Runs the upload functions through a real Service whose fetch is replaced, so that paths, form
 * contents and reply checks are exercised without a network. A test queues the replies, calls the
 * function, and compares its result and the recorded requests in order.
 */
import { expect, test, vi } from 'vitest';
import { Service } from './service';
import {
  setPicture,
  UploadedFile,
  uploadAttendancePhoto,
  uploadKind,
  uploadPhoto,
  uploadPhotos,
} from './uploads';

/**
 * Two dots and capitals in one name: only the part after the last dot counts, in lower case, so
 * a.b.PNG goes out as image/png.
 */
const photos = ['a.b.PNG', 'c.jpg'].map((name) => new File(['…'], name));
const [photo = new File([], '')] = photos;

/** A service that remembers what it was sent and gives these replies one after the other. */
function recordingService(...replies: unknown[]) {
  const sent: unknown[][] = [];
  const service = new Service({
    caller: { token: 'secret', tenantId: 'school', renew: async () => false },
    fetch: async (address, { body } = {}) => {
      // A form is flattened to its values in the order they were appended, without field names, so
      // the kind comes after the photos. Any other body is kept as it was sent.
      const content =
        body instanceof FormData ? [...body].map(([, value]) => describe(value)) : [body];
      sent.push([address, ...content]);
      // The request is recorded before this, so it counts even if its reply makes the call fail.
      return Response.json(replies.shift());
    },
  });
  return { service, sent };
}

const describe = (value: FormDataEntryValue) =>
  value instanceof File ? `${value.name} ${value.type}` : value;

const stored = { FileId: 'f1', FileName: 'a.b.PNG', FileSize: 1 };

test('one photo, several, or that of an attendance', async () => {
  // Bucket is not among the fields of UploadedFile; the loose schema for attendance has to let it
  // through.
  const whole = { ...stored, Bucket: 'photos' };
  const { service, sent } = recordingService(stored, [stored, stored], whole);
  expect(await uploadPhoto(service, uploadKind.message, photo, UploadedFile)).toEqual(stored);
  expect(await uploadPhotos(service, uploadKind.comment, photos, UploadedFile)).toHaveLength(2);
  expect(await uploadAttendancePhoto(service, photo)).toEqual(whole);
  expect(sent).toEqual([
    ['/apis/platform/file/Files', 'a.b.PNG image/png', '13'],
    ['/apis/platform/file/files/multi', 'a.b.PNG image/png', 'c.jpg image/jpg', '25'],
    ['/apis/platform/file/Files', 'a.b.PNG image/png', '17'],
  ]);
});

test('an attendance photo is not sent without a connection', async () => {
  vi.stubGlobal('navigator', { onLine: false });
  const { service, sent } = recordingService();
  await expect(uploadAttendancePhoto(service, photo)).rejects.toThrow('Không có kết nối mạng');
  expect(sent).toEqual([]);
  vi.unstubAllGlobals();
});

test('a new picture goes up first and is then set', async () => {
  const { service, sent } = recordingService(stored, '/pictures/f1');
  expect(await setPicture(service, 'Students', 'child 1', photo)).toBe('/pictures/f1');
  // The space in the id must arrive escaped, and the FileId from the first reply is the JSON body
  // of the second request.
  expect(sent).toEqual([
    ['/apis/platform/file/Files/avatar/child%201', 'a.b.PNG image/png', '12'],
    ['/apis/g1/kids/teacher-mobile/Students/Picture', '"f1"'],
  ]);
});

// The last column tells how far it got: 0 requests without an owner, 1 when the missing FileId
// stops it, 2 when the empty address fails minLength(1).
test.each([
  ['nobody is named', '', [stored, '/pictures/f1'], 0],
  ['the upload gave no file', 'child', [{}, '/pictures/f1'], 1],
  ['the service gives no address', 'child', [stored, ''], 2],
])('it fails when %s', async (_, owner, replies, requests) => {
  const { service, sent } = recordingService(...replies);
  await expect(setPicture(service, 'Students', owner, photo)).rejects.toThrow();
  expect(sent).toHaveLength(requests);
});
