/*
 * Checks who gets through the gateway to the face service, and what the page hears when the way is
 * blocked. A real gRPC-web client hands its requests straight to faceGateway, which goes on over
 * the network to a service listening on this machine. The school service is a mock, so a test can
 * count its calls or replace its answers. Success comes back as a number of photos and failure as
 * the name of an error code, so one expectation serves both.
 */
import { createServer } from 'node:net';
import { Code, ConnectError, createClient } from '@connectrpc/connect';
import { createGrpcWebTransport } from '@connectrpc/connect-web';
import { describe, expect, test, vi } from 'vitest';
import { Vizor } from '#features/face/protocol/vizor_pb.ts';
import { fetchFacePhotos } from '#features/face/setup/requests.ts';
import { testApp } from '#test-app.ts';
import { createSampleSchool } from '../sample-school';
import { makeCertificate } from '../sample-school/face/certificate';
import { listenForFaces } from '../sample-school/face/listen';
import { faceGateway } from './face';
import type { FaceService } from './settings';

const sample = createSampleSchool();
const [school, otherSchool] = sample.schools;
const { Token } = sample.sessionOf('teacher');
const TEACHER = '/apis/g1/kids/teacher-mobile/Systems/TeacherInfo/v2';

/** A page's client in front of a face service. */
function pageBefore(
  service: FaceService,
  askSchool = vi.fn(async (headers: Headers) => sample.fetch(TEACHER, { headers })),
) {
  // Each call makes its own gateway, so no remembered caller or open connection passes from one
  // test to the next.
  const answer = faceGateway(async () => service, askSchool);
  const transport = createGrpcWebTransport({
    baseUrl: 'http://app.example',
    // Nothing is sent to the base URL. It only has to be absolute for a Request to be made from
    // it.
    fetch: (input, init) => answer(new Request(input, init)),
  });
  const client = createClient(Vizor, transport);
  return {
    askSchool,
    photosOf(personId: string, { token = Token, tenant = school.id, timeoutMs = 10_000 } = {}) {
      // The body names the other school, but the gateway overwrites companyId with the TenantId
      // header before it passes the call on.
      const request = { personId, companyId: otherSchool.id, requestId: crypto.randomUUID() };
      return client
        .getPerson(request, { headers: { Authorization: token, TenantId: tenant }, timeoutMs })
        .then(({ images }) => images.length)
        .catch((error) => Code[ConnectError.from(error).code]);
    },
  };
}

const child = school.children.find(({ StudentId }) => StudentId)?.StudentId ?? '';

describe('the way to the face service', () => {
  test('leads there for those whom the school knows, and only to their own school', async () => {
    const { photosOf, askSchool } = pageBefore(await listenForFaces(sample));
    expect(await photosOf(child)).toBe(5);
    expect(await photosOf(child)).toBe(5);
    // The second call comes within the five minutes for which the gateway remembers this school
    // and token, so the school isn't asked again.
    expect(askSchool).toHaveBeenCalledTimes(1);
    expect(await photosOf(child, { token: 'made up' })).toBe('Unauthenticated');
    expect(await photosOf(child, { token: '' })).toBe('Unauthenticated');
    expect(await photosOf(child, { tenant: otherSchool.id })).toBe('PermissionDenied');
  });

  // HTML with status 200 fails to parse as JSON, null parses but is no object, and 302 isn't 200.
  // Each ends as a 403, which the client reads as PermissionDenied.
  test.each([
    ['a page to sign in at', () => new Response('<html>')],
    ['no record', () => Response.json(null)],
    ['another address', () => new Response(null, { status: 302 })],
  ])('is closed to those for whom the school has %s', async (_, answer) => {
    const askSchool = vi.fn(async () => answer());
    const { photosOf } = pageBefore(await listenForFaces(sample), askSchool);
    expect(await photosOf(child)).toBe('PermissionDenied');
  });

  const day = (date: string) => new Date(date);
  // Where the third value is undefined, the default below trusts the certificate itself, so only
  // its host or its dates can be at fault. The first case trusts another certificate than the one
  // shown.
  test.each([
    ['of another authority', makeCertificate(), makeCertificate().cert],
    ['of another host', makeCertificate({ host: 'faces.example' }), undefined],
    [
      'that has expired',
      makeCertificate({ from: day('2024-01-01'), until: day('2024-02-01') }),
      undefined,
    ],
  ])('ends at a certificate %s', async (_, certificate, authority = certificate.cert) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    const service = await listenForFaces(sample, certificate);
    expect(await pageBefore({ ...service, authority }).photosOf(child)).toBe('Unavailable');
    expect(warn).toHaveBeenCalledWith(expect.stringMatching(/certificate is refused: \w/));
  });

  test('is given up in time when the service says nothing', async () => {
    // Takes connections but never writes a byte, so not even the TLS handshake ends. As nobody
    // closes it, unref keeps it from holding the process open.
    const silent = createServer(() => {}).unref();
    await new Promise<void>((resolve) => silent.listen(0, 'localhost', resolve));
    const { port } = silent.address() as { port: number };
    const service = { address: `localhost:${port}`, authority: undefined };
    expect(await pageBefore(service).photosOf(child, { timeoutMs: 200 })).toBe('DeadlineExceeded');
  });
});

test('a token whose time has passed is renewed on the way', async () => {
  const { app, school: own, signIn } = testApp();
  signIn('teacher');
  const answer = faceGateway(
    () => listenForFaces(own),
    (headers) => own.fetch(TEACHER, { headers }),
  );
  app.platform.fetch = (input, init) =>
    answer(new Request(new URL(`${input}`, 'http://app.example'), init));
  // Expires the tokens only after signing in, so the app still holds one that the school now
  // refuses.
  own.tokens.expire();
  expect(await fetchFacePhotos(app, child)).toHaveProperty('Frontal');
});
