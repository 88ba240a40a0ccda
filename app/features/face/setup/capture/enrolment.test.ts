/*
 * Exercises `enrol` together with the two pages that show its outcome, the class list and the
 * setup of one child. `beginClass` signs in, loads a class and picks a child without photos, whose
 * `owner` then carries the settings from step to step. Faults added to the sample school make
 * requests fail or lose their answers. The number and methods of the saving requests show whether
 * a pose was added, replaced or noted twice.
 */
import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { faceConfigsOf } from '../../../../../sample-school/face/faces';
import { ClassFaces, isReady } from '../class/class-faces';
import { ownerOf } from '../face-owner';
import { FaceSetup } from '../person/face-setup';
import { enrol } from './enrolment';

const photo = new File([new Uint8Array([0xff, 0xd8])], 'photo.jpg', { type: 'image/jpeg' });

/**
 * The classroom has to be stored before `ClassFaces` starts, since the list is loaded for it.
 */
async function beginClass() {
  const { app, school: sample, signIn } = testApp();
  signIn('newer');
  const [school] = sample.schools;
  app.storage.write('classroomAssignment', school.classrooms[0] ?? {});
  const list = new ClassFaces(app);
  await list.start();
  const faces = list.all.value?.find(({ count }) => count === 0);
  if (!faces) throw new Error('Every child is set up');
  const owner = ownerOf(faces);
  // A function, because the log grows with each photo and has to be filtered again at every check.
  const saves = () => sample.log.filter(({ path }) => path.endsWith('AttendanceFaceConfigs'));
  return { app, sample, list, faces, owner, saves };
}

test('who still needs photos stands first', async () => {
  const { list } = await beginClass();
  const ready = list.children.map(isReady);
  const firstReady = ready.indexOf(true);
  // Also fails on -1, so the class must have a child who is ready as well as one who isn't.
  expect(firstReady).toBeGreaterThan(0);
  expect(ready.slice(firstReady)).not.toContain(false);
});

test('a saved photo counts, a second one of the same pose replaces it', async () => {
  const { app, list, faces, owner, saves } = await beginClass();
  const setup = new FaceSetup(app, owner, '');
  await setup.start();
  expect([setup.count, setup.photos.value]).toEqual([0, {}]);
  expect(await enrol(app, owner, 'Left', photo, 'camera')).toBe('saved');
  // Opened again from the same row, before the list has been read anew.
  expect(await enrol(app, ownerOf(faces), 'Left', photo, 'camera')).toBe('saved');
  // `note` reads the settings before it saves, so the second photo finds the first and replaces it
  // with a PUT.
  expect(saves().map(({ method }) => method)).toEqual(['POST', 'PUT']);
  await setup.refresh();
  expect([setup.count, Object.keys(setup.photos.value ?? {})]).toEqual([1, ['Left']]);
  await list.refresh();
  const id = faces.child.studentId;
  expect(list.all.value?.find(({ child }) => child.studentId === id)?.count).toBe(1);
});

test('a photo that could not be sent or noted does not count', async () => {
  const { app, sample, owner, saves } = await beginClass();
  sample.faults.add({ path: 'AddPerson', status: 503 });
  expect(await enrol(app, owner, 'Up', photo, 'camera')).toBe('failed');
  // The face service has not taken the photo, so `note` is never reached and nothing is asked to
  // be saved.
  expect([owner.settings, saves()]).toEqual([[], []]);
  sample.faults.add({ path: 'AttendanceFaceConfigs', status: 500 });
  expect(await enrol(app, owner, 'Up', photo, 'camera')).toBe('failed');
  // `keep` runs after the attempt has succeeded, so a failed one adds no pose to the owner.
  expect(owner.settings).toEqual([]);
  expect(app.toasts.toast?.kind).toBe('error');
});

test('a photo is noted once, though the answer was lost', async () => {
  const { app, sample, owner, saves } = await beginClass();
  sample.faults.add({ path: 'AttendanceFaceConfigs', method: 'POST', cut: true });
  // What is noted is read before, and once more when the answer doesn't come.
  sample.faults.add({ path: 'AttendanceFaceConfigs', method: 'GET', delay: 1 });
  // The harmless delay uses up the first read, so this failure meets the second one, which would
  // have shown that the setting was stored.
  sample.faults.add({ path: 'AttendanceFaceConfigs', method: 'GET', status: 503 });
  expect(await enrol(app, owner, 'Up', photo, 'camera')).toBe('failed');
  expect(saves()).toHaveLength(1);
  // The second try finds a setting whose `Modified` differs from what the owner knew, namely none,
  // and takes it as its own instead of saving again.
  expect(await enrol(app, owner, 'Up', photo, 'camera')).toBe('saved');
  expect(saves()).toHaveLength(1);
  // Drafts are kept per pose, so the attempt for Up doesn't stand in for Down.
  expect(await enrol(app, owner, 'Down', photo, 'camera')).toBe('saved');
  const noted = faceConfigsOf(sample.schools[0], owner.id).map(({ FaceType }) => FaceType);
  expect(noted).toEqual(['Up', 'Down']);
});

test('a pose that a colleague has set up meanwhile counts, and is replaced by the next photo', async () => {
  const { app, sample, faces, owner, saves } = await beginClass();
  // A page over the list changes the class of the app.
  app.session.selectClass(sample.schools[0].classrooms[1] ?? {});
  // The colleague has an owner of their own, so `owner` can learn of the new pose only by reading
  // it from the service.
  const colleague = ownerOf({ ...faces });
  await enrol(app, colleague, 'Up', photo, 'camera');
  const setup = new FaceSetup(app, owner, '');
  await setup.start();
  expect(setup.count).toBe(1);

  await enrol(app, colleague, 'Left', photo, 'camera');
  await enrol(app, owner, 'Left', photo, 'camera');
  // Up and Left are new when the colleague sends them; the second Left replaces the colleague's.
  expect(saves().map(({ method }) => method)).toEqual(['POST', 'POST', 'PUT']);
  // No refresh is needed: `note` has put the settings it read, with Up among them, into the owner
  // that `setup` shares.
  expect(setup.count).toBe(2);
});

test('a child with a photo of last year counts as old until that one is replaced', async () => {
  const { app, sample, list, faces, owner } = await beginClass();
  const { counts } = list;
  // Two poses, so that a recent one remains beside the one that is made old.
  for (const pose of ['Left', 'Right'] as const) await enrol(app, owner, pose, photo, 'camera');
  const [left] = faceConfigsOf(sample.schools[0], owner.id);
  // Changes the stored setting itself, so the list sees the old date once it is read again.
  Object.assign(left ?? {}, { Modified: '2020-01-01T08:00:00' });
  await list.refresh();
  expect(list.counts?.old).toBe((counts?.old ?? 0) + 1);

  // `faces` was read before the photos were taken; the row from the refreshed list carries the old
  // date.
  const now = list.all.value?.find(({ child }) => child.studentId === faces.child.studentId);
  const setup = new FaceSetup(app, ownerOf(now ?? faces), '');
  expect([setup.wantsNewPhotos, setup.notice]).toEqual([true, expect.stringMatching(/6 tháng/)]);
  // Sent with the owner of `setup`, whose notice therefore goes away without another read.
  await enrol(app, setup.owner, 'Left', photo, 'camera');
  expect(setup.wantsNewPhotos).toBe(false);
});

test('the count on top is that of the class, whatever is searched', async () => {
  const { list } = await beginClass();
  const { counts } = list;
  const [first] = list.children;
  // Upper case shows that the search doesn't depend on the case of the name.
  list.searchFor(first?.child.fullName?.toUpperCase() ?? '');
  expect(list.children).toContain(first);
  list.searchFor('nobody has this name');
  expect([list.children, list.counts]).toEqual([[], counts]);
});
