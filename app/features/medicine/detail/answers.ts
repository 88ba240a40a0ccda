/*
 * Connects the general message thread to the answers about medicine. The schema turns each reply
 * of the service into a MessageThreadItem; it refers to itself through lazy, because answers nest
 * and the constant isn't set yet while it is being built. Adding and changing both build their
 * model in modelOf and send it through save, which reads the stored answer back with the same
 * schema.
 */
import { check, lazy, pipe, transform } from 'valibot';
import type { App } from '#app.ts';
import type { MessageThreadItem } from '#features/messages/records.ts';
import type { AnswerRequests } from '#features/messages/thread/answers.ts';
import type { Written } from '#features/messages/writing-edits.ts';
import { at } from '#service/groups.ts';
import { list, personName, record, type Schema, text } from '#service/reply.ts';
import { readServerTime } from '#text/dates.ts';
import type { MedicineRequest } from '../records';

const PATH = 'teacher-mobile/MedicineMessages';

/** An answer about medicine, as all threads show one. */
const MedicineMessage: Schema<MessageThreadItem> = pipe(
  record({
    MedicineMessageId: text,
    MessageContent: text,
    MedicineMessageAttachments: list(record({ FileId: text, AttachmentUrl: text })),
    AvatarUrl: text,
    CreatorId: text,
    CreatorFullName: personName,
    CreatorRoleName: text,
    Created: text,
    Modified: text,
    Messages: list(lazy(() => MedicineMessage)),
  }),
  check(({ MedicineMessageId }) => !!MedicineMessageId),
  transform((reply) => ({
    id: reply.MedicineMessageId ?? '',
    messageContent: reply.MessageContent ?? '',
    attachments: reply.MedicineMessageAttachments ?? [],
    avatarUrl: reply.AvatarUrl,
    creatorId: reply.CreatorId,
    creatorFullName: reply.CreatorFullName,
    creatorRoleName: reply.CreatorRoleName,
    created: readServerTime(reply.Created),
    modified: readServerTime(reply.Modified),
    answers: reply.Messages ?? [],
    loveCount: 0,
    isLove: false,
  })),
);

/** Where the answers about one request are read and written. */
export function medicineAnswers(
  app: App,
  id: string,
  about: () => Partial<MedicineRequest>,
): AnswerRequests {
  // Writes call about() anew each time, so an answer sent after the request has loaded carries its
  // child and relationship, even if only the id was known when the thread was made.
  const { service } = app;
  return {
    place: `medicine ${id}`,
    topic: 'medicine',
    read: (signal) => {
      const path = at`teacher-mobile/MedicineMessages/Reply/${id}`;
      return service.get('business', path, { reply: list(MedicineMessage), signal });
    },
    add: (written, rootId, { name }) =>
      save(app, 'post', modelOf(app, id, about(), written, rootId), name),
    // The order of the spreads matters: modelOf sets medicineMessageId to null and fills in
    // studentId and tavoId, and what follows the model replaces all three.
    change: (written, rootId, old) => {
      const model = modelOf(app, id, about(), written, rootId);
      const ofNobody = { studentId: null, tavoId: null };
      return save(app, 'put', { ...model, medicineMessageId: old.id, ...ofNobody });
    },
    // The id travels in the body, not in the path.
    remove: async (answerId) => {
      await service.delete('business', PATH, { body: { id: answerId } });
    },
  };
}

/**
 * Two ids place an answer: rootMessageId is the id of the medicine request, while replyForId is
 * the thread's rootId, or null for an answer given directly to the request.
 */
function modelOf(
  { session }: App,
  rootMessageId: string,
  { child, relationshipName }: Partial<MedicineRequest>,
  written: Written,
  replyForId: string | undefined,
) {
  const { teacher, login } = session;
  // Absent values become null instead of undefined, so their keys would survive being written as
  // JSON.
  return {
    medicineMessageId: null as string | null,
    rootMessageId,
    replyForId: replyForId ?? null,
    studentId: child?.studentId ?? null,
    messageContent: written.text,
    creatorId: login.User?.UserId ?? null,
    creatorType: 1,
    creatorFullName: teacher.FullName ?? null,
    creatorRoleName: teacher.Role?.RoleName ?? null,
    attachmentCount: written.attachmentCount,
    relationshipName: relationshipName ?? null,
    tavoId: login.User?.TavoId ?? null,
    attachments: written.attachments.map(
      ({ FileName, FileId, FileSize, Extension, StorageFileType, State }) => ({
        ...{ FileName, FileId, FileSize, Extension, StorageFileType, State },
      }),
    ),
  };
}

/**
 * Only add passes a name; for a change it stays undefined.
 */
function save({ service }: App, method: 'post' | 'put', model: object, name?: string) {
  const body = { model, returnRecord: true };
  return service[method]('business', PATH, { body, reply: MedicineMessage, name });
}
