import {
  type Client,
  Code,
  ConnectError,
  createClient,
  type Interceptor,
} from '@connectrpc/connect';
import { createGrpcWebTransport } from '@connectrpc/connect-web';
import type { App } from '#app.ts';
import { Vizor } from './protocol/vizor_pb';

const PATIENCE = 30_000;

/** The way to the face service, which leads through the app's own server. */
export function faceClient(app: App): Client<typeof Vizor> {
  const transport = createGrpcWebTransport({
    baseUrl: '/',
    fetch: app.platform.fetch,
    defaultTimeoutMs: PATIENCE,
    interceptors: [signedIn(app)],
  });
  return createClient(Vizor, transport);
}

/** The server asks the school service who the user is, whose token may have to be renewed first. */
function signedIn({ session, renewal }: App): Interceptor {
  return (next) => async (request) => {
    const send = (token: string) => {
      request.header.set('Authorization', token);
      request.header.set('TenantId', session.tenantId ?? '');
      return next(request);
    };
    const { token } = session;
    try {
      return await send(token);
    } catch (error) {
      const isRefused = ConnectError.from(error).code === Code.Unauthenticated;
      if (!isRefused || !(await renewal.afterRefusal(token))) throw error;
      return send(session.token);
    }
  };
}

/** What every request carries; no two have the same id, not even when one repeats the other. */
export function requestHead({ session }: App) {
  return { requestId: crypto.randomUUID(), companyId: session.tenantId };
}
