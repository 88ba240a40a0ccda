/*
 * Ships one entry through the test app and checks its joined text, then sets a fault with status
 * 500 to show that `shipLog` still resolves, because it catches the failure itself.
 */
import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { shipLog } from './log-shipping';

test('a log entry reaches the service; a failure reaches nobody', async () => {
  const { app, school, signIn } = testApp();
  signIn('teacher');
  await shipLog(app.service, 'Điểm danh khuôn mặt', { className: 'A', teacherName: 'B' });
  const message = 'Điểm danh khuôn mặt\nclassName: A\nteacherName: B';
  expect(school.log.at(-1)).toMatchObject({
    path: '/apis/platform/ElkMobiles',
    body: { level: 2, message },
  });
  school.faults.add({ path: 'ElkMobiles', status: 500 });
  await expect(shipLog(app.service, 'Lỗi', {})).resolves.toBeUndefined();
});
