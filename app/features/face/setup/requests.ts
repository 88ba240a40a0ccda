import type { App } from '#app.ts';
import { at } from '#service/groups.ts';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { loadClient } from '../recognise';
import type { FaceOwner } from './face-owner';
import { type FacePhotos, type FacePose, photosByPose } from './poses';
import { type ChildFaces, childFaces, FaceSettingRecord, StudentFaceConfig } from './records';

const PATH = 'teacher-mobile/AttendanceFaceConfigs';

/** All children of a class or of the whole school. */
export async function fetchClassFaces(
  service: Service,
  classroomId: string | undefined,
  signal?: AbortSignal,
): Promise<ChildFaces[]> {
  const options = { reply: list(StudentFaceConfig), signal };
  const configs = await service.get('business', `${PATH}/${at`Classroom/${classroomId}`}`, options);
  return configs
    .map((config) => childFaces(config, classroomId))
    .filter(({ child }) => child.studentId);
}

/** What the school service has noted of somebody's photos; of staff it doesn't say. */
export async function fetchFaceSettings(
  service: Service,
  { kind, id, settings, classroomId }: FaceOwner,
  signal?: AbortSignal,
): Promise<readonly FaceSettingRecord[]> {
  if (kind === 'staff') return settings;
  const all = await fetchClassFaces(service, classroomId, signal);
  return all.find(({ child }) => child.studentId === id)?.settings ?? settings;
}

export async function fetchFacePhotos(
  app: App,
  personId: string,
  signal?: AbortSignal,
): Promise<FacePhotos> {
  const [{ faceClient, requestHead }] = await loadClient();
  // Somebody whom the service doesn't know yet comes with an error code, and has no photos.
  const request = { ...requestHead(app), personId };
  return photosByPose((await faceClient(app).getPerson(request, { signal })).images);
}

/** Gives 0, or the code with which the face service refuses the photo. */
export async function addFacePhoto(
  app: App,
  { id, name }: FaceOwner,
  pose: FacePose,
  photo: Blob,
): Promise<number> {
  const [{ faceClient, requestHead }] = await loadClient();
  const image = new Uint8Array(await photo.arrayBuffer());
  const person = { id, name };
  const request = { ...requestHead(app), person, images: [{ image, type: pose }] };
  return (await faceClient(app).addPerson(request)).errorCode;
}

/** Notes at the school service that the pose is set up. */
export function saveFaceSetting(
  service: Service,
  owner: FaceOwner,
  pose: FacePose,
  name: string,
): Promise<FaceSettingRecord> {
  const { kind, id } = owner;
  const settingId = owner.settingFor(pose)?.AttendanceFaceConfigId;
  const send = settingId ? 'put' : 'post';
  const known = settingId === undefined ? {} : { AttendanceFaceConfigId: settingId };
  const [path, body] =
    kind === 'staff'
      ? [`${PATH.slice(0, -1)}V2s/v2`, { RefId: id, FaceAngleData: pose, UserType: 1, ...known }]
      : [PATH, { Model: { StudentId: id, FaceType: pose, ...known }, ReturnRecord: true }];
  return service[send]('business', path, { body, name, reply: FaceSettingRecord });
}
