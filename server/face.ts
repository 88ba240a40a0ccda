import {
  type CallOptions,
  type Client,
  Code,
  ConnectError,
  createClient,
  createConnectRouter,
  type HandlerContext,
} from '@connectrpc/connect';
import { createFetchHandler } from '@connectrpc/connect/protocol';
import { createGrpcTransport } from '@connectrpc/connect-node';
import { Vizor } from '#features/face/protocol/vizor_pb.ts';
import { basePath } from '#service/groups.ts';
import type { SampleSchool } from '../sample-school';
import type { FaceService, Settings } from './settings';

const PATIENCE = 30_000;
const IDLE_LIFE = 300_000;
const CONNECTION_LIFE = 3_000_000;
const LARGEST_REQUEST = 32 * 1024 * 1024;

/** The gateway to the face service of the settings; the sample brings one of its own. */
export function serveFaces({ faceService, schoolService, page }: Settings, sample?: SampleSchool) {
  const path = `${basePath('business', page.apiGeneration)}teacher-mobile/Systems/TeacherInfo/v2`;
  let own: Promise<FaceService> | undefined;
  return faceGateway(
    async () => {
      if (faceService || !sample) return faceService;
      own ??= import('../sample-school/face/listen').then((m) => m.listenForFaces(sample));
      return own;
    },
    (headers) =>
      sample
        ? sample.fetch(path, { headers })
        : fetch(new URL(path, schoolService), {
            headers,
            signal: AbortSignal.timeout(10_000),
            // The page to sign in at, which a stranger may be sent to, answers with 200.
            redirect: 'manual',
          }),
  );
}

/**
 * The page's way to the face service: it can't speak gRPC itself, nor trust an authority of its own.
 * Only the four calls pass, only for somebody whom the school service knows, and only for the school
 * at which they are signed in.
 */
export function faceGateway(
  service: () => Promise<FaceService | undefined>,
  askSchool: (headers: Headers) => Promise<Response>,
) {
  const refusalOf = rememberCallers(askSchool);
  let connection: { client: Client<typeof Vizor>; since: number } | undefined;

  const connect = async () => {
    // A connection that has grown old may hang unnoticed.
    if (!connection || Date.now() - connection.since > CONNECTION_LIFE) {
      const found = await service();
      if (!found) throw new ConnectError('No face service is set', Code.Unavailable);
      connection = { client: clientOf(found), since: Date.now() };
    }
    return connection.client;
  };

  const pass =
    <Request extends { companyId: string }, Reply>(
      call: (
        client: Client<typeof Vizor>,
        request: Request,
        options: CallOptions,
      ) => Promise<Reply>,
    ) =>
    async (request: Request, { requestHeader, signal }: HandlerContext) => {
      const companyId = requestHeader.get('TenantId') ?? '';
      const client = await connect();
      return call(client, { ...request, companyId }, { signal }).catch(explain);
    };

  const router = createConnectRouter({
    connect: false,
    grpc: false,
    readMaxBytes: LARGEST_REQUEST,
    // Fields that this server doesn't know could name another school in a newer service.
    binaryOptions: { readUnknownFields: false },
  }).service(Vizor, {
    getPerson: pass((client, request, options) => client.getPerson(request, options)),
    addPerson: pass((client, request, options) => client.addPerson(request, options)),
    recognize: pass((client, request, options) => client.recognize(request, options)),
    recognizeTopK: pass((client, request, options) => client.recognizeTopK(request, options)),
  });
  const handlers = new Map(
    router.handlers.map((one) => [one.requestPath, createFetchHandler(one)]),
  );
  return async (request: Request): Promise<Response> => {
    const answer = handlers.get(new URL(request.url).pathname);
    // A stranger's photo isn't even read.
    const refusal = answer ? await refusalOf(request.headers) : 404;
    return refusal || !answer ? new Response(null, { status: refusal }) : answer(request);
  };
}

function clientOf({ address, authority }: FaceService) {
  const transport = createGrpcTransport({
    baseUrl: `https://${address}`,
    nodeOptions: { ca: authority },
    defaultTimeoutMs: PATIENCE,
    idleConnectionTimeoutMs: IDLE_LIFE,
    acceptCompression: [],
  });
  return createClient(Vizor, transport);
}

/** What the service says goes to the page; why it can't be reached is for the server's log. */
function explain(reason: unknown): never {
  const error = ConnectError.from(reason);
  const { cause, rawMessage, code } = error;
  if (!(cause instanceof Error) || !('code' in cause)) {
    // It is this server that isn't let in. The page would take it for the end of its own session.
    const isOurs = code === Code.Unauthenticated;
    throw new ConnectError(rawMessage, isOurs ? Code.Unavailable : code);
  }
  const isDistrusted = /CERT|ALTNAME|SIGNATURE|ISSUER/.test(String(cause.code));
  const problem = isDistrusted ? 'certificate is refused' : 'connection failed';
  console.warn(`The face service's ${problem}: ${cause.message}`);
  throw new ConnectError('The face service is out of reach', Code.Unavailable);
}

const REMEMBERED = 5 * 60_000;

/**
 * Asks the school service for the teacher's record, and again after some minutes. Gives the status
 * with which a caller whom it doesn't know is sent away.
 */
function rememberCallers(askSchool: (headers: Headers) => Promise<Response>) {
  const known = new Map<string, number>();
  return async (sent: Headers): Promise<401 | 403 | 503 | undefined> => {
    const [token, school] = [sent.get('Authorization'), sent.get('TenantId')];
    if (!token || !school) return 401;
    const caller = `${school}\n${token}`;
    const now = Date.now();
    for (const [other, until] of known) if (until < now) known.delete(other);
    if (known.has(caller)) return undefined;
    const headers = new Headers({
      Authorization: token,
      TenantId: school,
      'Content-Type': 'application/json',
      'x-tavo-version': 'ios-10.4',
    });
    const answer = await askSchool(headers).catch(() => new Response(null, { status: 503 }));
    const teacher = await answer.json().catch(() => null);
    const { status } = answer;
    if (status !== 200) return status === 401 ? 401 : status >= 500 ? 503 : 403;
    // Parents have accounts at the same service, but no such record.
    if (!teacher || typeof teacher !== 'object') return 403;
    known.set(caller, now + REMEMBERED);
    return undefined;
  };
}
