import { expect, test, vi } from 'vitest';
import type { StudentSummary } from '#session/students.ts';
import { testApp } from '#test-app.ts';
import { conversationsOf } from '../../../../sample-school/messages/conversations';
import type { StudentMessageDetail } from '../records';
import { fetchStudentMessages } from '../requests';
import { MessageComposer } from './message-composer';

async function start() {
  const started = testApp({ children: 50 });
  const { app, school } = started;
  await started.enter('teacher');
  const conversations = conversationsOf(school.schools[0]);
  const [child, other] = school.schools[0].children.map(({ StudentId }) => ({
    studentId: StudentId,
  })) as [StudentSummary, StudentSummary];
  const open = (student = child, argumentReminder?: StudentMessageDetail) => {
    const page = { id: 1, open: true, close: vi.fn(), remove: vi.fn() };
    const args = { argumentStudent: student, ...(argumentReminder && { argumentReminder }) };
    return { page, composer: new MessageComposer(app, 'newer', args, page) };
  };
  /** What the teacher has sent about the child, the newest first. */
  const sent = () =>
    conversations
      .of(school.schools[0].child(child.studentId))
      .filter(({ CreatorType }) => CreatorType === 1)
      .map(({ MessageContent }) => MessageContent);
  const before = sent().length;
  const newest = async () => {
    const all = await fetchStudentMessages(app.service, child.studentId, { skip: 0, take: 10 });
    return all[0] as StudentMessageDetail;
  };
  return { app, school, open, other, newest, sent: () => sent().slice(0, sent().length - before) };
}

const photo = (name: string) => ({ file: new File(['x'], name, { type: 'image/jpeg' }) });

test('what was typed waits for its own child until the service has it', async () => {
  const { school, open, other, sent } = await start();
  open().composer.write('Mai lớp đi dã ngoại');
  expect(open(other).composer.text).toBe('');

  const { composer, page } = open();
  school.faults.add({ path: 'StudentMessages', method: 'POST', status: 500 });
  await composer.send();
  expect([sent(), composer.text]).toEqual([[], 'Mai lớp đi dã ngoại']);
  expect(page.close).not.toHaveBeenCalled();
  await composer.send();
  expect(page.close).toHaveBeenCalledWith(true);
  expect([sent(), open().composer.text]).toEqual([['Mai lớp đi dã ngoại'], '']);
});

test('where only the reply got lost, the second attempt changes the message that is there', async () => {
  const { school, open, sent } = await start();
  const { composer } = open();
  composer.write('Con ngủ ngon');
  school.faults.add({ path: 'StudentMessages', method: 'POST', cut: true });
  await composer.send();
  composer.write('Con ngủ ngon ạ');
  await composer.send();
  expect(sent()).toEqual(['Con ngủ ngon ạ']);
});

test('pictures are kept, taken out and added as the teacher wants', async () => {
  const { school, open, newest } = await start();
  const attach = (composer: MessageComposer, ...names: string[]) =>
    composer.attach(names.map((name) => photo(name).file));
  const first = open().composer;
  first.write('Ảnh của con');
  attach(first, 'a.jpg', 'b.jpg', 'c.jpg');
  await first.send();

  const { composer } = open(undefined, await newest());
  expect(composer.canSend).toBe(false);
  composer.removePhoto(1);
  expect(composer.canSend).toBe(true);
  attach(composer, 'd.jpg');
  await composer.send();
  const names = (await newest()).attachments.map(({ FileName }) => FileName);
  expect(names).toEqual(['a.jpg', 'c.jpg', 'd.jpg']);
  const { body } = school.log.findLast(
    ({ method, path }) => method === 'PUT' && path.endsWith('StudentMessages'),
  ) as {
    body: { model: { AttachmentCount: number; Attachments: { State: number }[] } };
  };
  expect(body.model.AttachmentCount).toBe(3);
  expect(body.model.Attachments.map(({ State }) => State)).toEqual([0, 3, 0, 1]);
});

test('what became of the corrections is told with a new message, not with a change', async () => {
  const { school, open, newest } = await start();
  const reports = () => school.log.filter(({ path }) => path.endsWith('InsertZelSpellcheck'));
  const writeTo = async (message?: StudentMessageDetail) => {
    const { composer } = open(undefined, message);
    composer.assistant.type(`${composer.text} Con ngũ ngon`);
    composer.assistant.skip();
    await composer.send();
  };
  await writeTo();
  await vi.waitFor(() => expect(reports()).toHaveLength(1));
  await writeTo(await newest());
  expect(reports()).toHaveLength(1);
});

test.each([
  ['', false],
  ['  \n ', false],
  ['Chào cô', true],
])('a message of "%s" can be sent: %s', async (text, canSend) => {
  const { composer } = (await start()).open();
  composer.write(text);
  expect(composer.canSend).toBe(canSend);
});
