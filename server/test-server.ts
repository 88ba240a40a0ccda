import { createServer, type RequestListener, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach } from 'vitest';
import { createAppServer } from './server';
import { readSettings } from './settings';

const running: Server[] = [];

afterEach(() => {
  for (const server of running.splice(0)) {
    server.closeAllConnections();
    server.close();
  }
});

/** Lets a server run until the test ends. */
export async function listen(server: Server): Promise<string> {
  running.push(server);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

/** The app's server in front of a school service that does what the test says. */
export async function serverBefore(service: RequestListener, env = {}) {
  const settings = readSettings({ ...env, SCHOOL_SERVICE: await listen(createServer(service)) });
  const appFiles = () => new Response('the app');
  const { server, stop } = createAppServer({ settings, sample: undefined, appFiles });
  return { address: await listen(server), server, stop };
}
