/*
 * Implements the face service of the sample: recognizing people, adding a photo and listing a
 * person's photos. Each method first passes its request through check, which finds the school and
 * refuses malformed or repeated requests. Who is seen comes from sample.sight or else from
 * expected, and photos come from the maps of facePhotosOf, so an added photo counts in the next
 * recognition. The same implementation serves the network and, through vizorInProcess, requests
 * within the process.
 */
import { Code, ConnectError, createConnectRouter, type ServiceImpl } from '@connectrpc/connect';
import { createFetchHandler } from '@connectrpc/connect/protocol';
import { Vizor } from '#features/face/protocol/vizor_pb.ts';
import type { SampleSchool } from '..';
import { Attendance, attendanceOn } from '../attendance/attendance-days';
import { MAIN_CLASS } from '../data/classes';
import type { School } from '../school';
import { facePhotosOf, POSES } from './faces';

/**
 * What the face service of the sample is told, since it can't see: it remembers everybody's photos,
 * but takes its word for who is on a picture.
 */
export class FaceSight {
  /** Who stands before the camera; without it those whom one would expect there. */
  inView: readonly string[] | undefined;
  /** The code with which the next photo is refused: 11, 12, 13 … */
  refusal = 0;

  /**
   * Gives the refusal once and resets it, so the photo after that passes. With no refusal set it
   * returns undefined, which adds nothing when spread into an answer.
   */
  takeRefusal(): { errorCode: number; errorMessage: string } | undefined {
    const errorCode = this.refusal;
    this.refusal = 0;
    return errorCode ? { errorCode, errorMessage: 'Refused, as was asked for' } : undefined;
  }
}

export function vizor(sample: SampleSchool): ServiceImpl<typeof Vizor> {
  // Belongs to this one service object. Another call of vizor starts with an empty set and would
  // accept the same ids again.
  const requests = new Set<string>();
  const check = (request: { companyId: string; requestId: string; media?: Uint8Array }) => {
    const school = sample.schools.find(({ id }) => id === request.companyId);
    if (!school) throw wrong(`No company "${request.companyId}"`);
    if (!UUID.test(request.requestId)) throw wrong(`requestId is "${request.requestId}"`);
    if (requests.has(request.requestId)) throw wrong('requestId was used before');
    // The id is used up before the media is looked at, so a request refused for its media needs a
    // new id when it is sent again.
    requests.add(request.requestId);
    if (request.media && !isJpeg(request.media)) throw wrong('media is no JPEG');
    return school;
  };
  // People without a photo are left out even if they were named as in view, since the service
  // can't know them.
  const inView = (school: School) =>
    (sample.sight.inView ?? expected(school)).filter((id) => facePhotosOf(school, id).size > 0);

  return {
    // A malformed request throws in check, before takeRefusal, and so leaves the planned refusal
    // for the next one. When a refusal is due, its code comes in an ordinary answer along with the
    // people.
    recognize(request) {
      const school = check(request);
      return {
        ...sample.sight.takeRefusal(),
        person: inView(school).map((id) => ({ ...personWith(school, id), conf: SURE })),
      };
    },
    // Gives three candidates for each person in view: the right one with 95, then two others with
    // 46.5 and 45.5.
    recognizeTopK(request) {
      const school = check(request);
      const known = school.children.filter(({ StudentId }) => facePhotosOf(school, StudentId).size);
      return {
        ...sample.sight.takeRefusal(),
        person: inView(school).flatMap((id, index) => [
          { ...personWith(school, id), conf: SURE },
          // Everybody resembles somebody a little.
          ...[1, 2].map((step) => {
            // The remainder wraps around the end of the list: with 10 known children, index 9 and
            // step 1 lead back to the first. With none, the remainder is NaN, nothing is found and
            // the person's own id is used.
            const other = known[(index + step) % known.length]?.StudentId ?? id;
            return { ...personWith(school, other), conf: SURE / 2 - step };
          }),
        ]),
      };
    },
    // Takes exactly one image for each request. All checks come before the planned refusal, so
    // only a valid photo uses it up.
    addPerson(request) {
      const school = check(request);
      const [image, ...more] = request.images;
      const id = knownAt(school, request.person?.id);
      if (!image || more.length > 0 || !isJpeg(image.image)) throw wrong('images is not one JPEG');
      if (!POSES.includes(image.type)) throw wrong(`type is "${image.type}"`);
      // Returns before anything is stored, so a refused photo changes neither the uploads nor the
      // person's poses.
      const refusal = sample.sight.takeRefusal();
      if (refusal) return refusal;
      const file = new File([new Uint8Array(image.image)], 'face.jpg', { type: 'image/jpeg' });
      const { FileId } = sample.uploads.keep({ file }, 0);
      // Writes into the shared Map. A second photo of the same pose takes the place of the first,
      // and a person who had none can be recognized from now on.
      facePhotosOf(school, id).set(image.type, sample.uploads.addressOf(FileId));
      return {};
    },
    getPerson(request) {
      const school = check(request);
      const photos = [...facePhotosOf(school, knownAt(school, request.personId))];
      // Poses go out in lower case, "other_1" for "Other_1", though addPerson only takes the
      // spelling of POSES.
      return { images: photos.map(([pose, imageUrl]) => ({ type: pose.toLowerCase(), imageUrl })) };
    },
  };
}

const SURE = 95;
/**
 * Version 4 only, and in lower case: an id with capital letters is refused.
 */
const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;

/** The same in process, where a page's requests don't pass through the server. */
export function vizorInProcess(sample: SampleSchool) {
  const router = createConnectRouter().service(Vizor, vizor(sample));
  const handlers = new Map(
    router.handlers.map((one) => [one.requestPath, createFetchHandler(one)]),
  );
  // Only the path chooses the handler; host and query play no part. A path outside the service
  // gets an empty 404.
  return (request: Request) =>
    handlers.get(new URL(request.url).pathname)?.(request) ?? new Response(null, { status: 404 });
}

/** The staff, and from each class a few children who come now, or leave in the afternoon. */
function expected(school: School): string[] {
  const { none, atSchool } = Attendance;
  // Before 14:00 those count who have no attendance yet, from then on those who are at school.
  const state = school.now().getHours() < 14 ? none : atSchool;
  // The limit of three comes after both filters, so children in another state or without photos
  // take up no place.
  const children = school.classrooms
    .filter(({ ClassType }) => ClassType === MAIN_CLASS)
    .flatMap(({ ClassroomId }) =>
      school
        .childrenOf(ClassroomId)
        .filter((child) => attendanceOn(school, child, school.today).AttendanceStatus === state)
        .filter(({ StudentId }) => facePhotosOf(school, StudentId).size > 0)
        .slice(0, 3),
    );
  return [
    ...children.map(({ StudentId }) => StudentId),
    ...school.staff.map(({ EmployeeId }) => EmployeeId),
  ];
}

function personWith({ children, staff }: School, id: string) {
  const person =
    children.find(({ StudentId }) => StudentId === id) ??
    staff.find(({ EmployeeId }) => EmployeeId === id);
  return { id, name: person?.FullName ?? '' };
}

/**
 * personWith finds no name for an unknown id, and that is the test here. A request without an id
 * fails the same way.
 */
function knownAt(school: School, id = ''): string {
  if (!personWith(school, id).name) throw wrong(`No person "${id}" at ${school.name}`);
  return id;
}

/**
 * Looks at the first two bytes only, with which a JPEG starts. Shorter data gives undefined and
 * fails.
 */
function isJpeg([first, second]: Uint8Array): boolean {
  return first === 0xff && second === 0xd8;
}

/**
 * Ends the call with a gRPC status, unlike takeRefusal, whose code arrives in a successful answer.
 */
function wrong(message: string): ConnectError {
  return new ConnectError(message, Code.InvalidArgument);
}
