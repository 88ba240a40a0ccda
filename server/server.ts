import { createServer, type Server } from 'node:http';
import { setTimeout as pause } from 'node:timers/promises';
import { getRequestListener, type HttpBindings } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import { compress } from 'hono/compress';
import type { SampleSchool } from '../sample-school';
import { serveFaces } from './face';
import { forwardTo, PATIENCE_FOR_WRITES } from './forward';
import { NamedWrites } from './once';
import { asData } from './policies';
import type { Settings } from './settings';

export type Env = { Bindings: HttpBindings };
export type AppFiles = (context: Context<Env>) => Response | Promise<Response>;

interface ServerParts {
  settings: Settings;
  /** Answers when no school service is set. */
  sample: SampleSchool | undefined;
  appFiles: AppFiles;
}

const METHODS = ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'];

/** Serves the app, and takes its requests to the school service and nowhere else. */
export function createAppServer({ settings, sample, appFiles }: ServerParts) {
  const app = new Hono<Env>();
  const writes = new NamedWrites(settings);
  for (const path of ['/health', '/apis/*', '/vizor.Vizor/*', '/sample/*']) app.use(path, asData);
  app.get('/health', (c) => c.json({ ok: true }));
  // Not every service does so itself, and many lines are slow.
  app.use('/apis/*', compress());
  app.use('/apis/*', writes.handle);
  if (settings.schoolService) {
    app.on(METHODS, '/apis/*', forwardTo(settings.schoolService, settings));
  } else if (sample) {
    for (const path of ['/apis/*', '/sample/*']) app.all(path, (c) => sample.answer(c.req.raw));
  }
  const faces = serveFaces(settings, sample);
  app.post('/vizor.Vizor/*', (c) => faces(c.req.raw));
  app.get('*', appFiles);
  // Photos may take long on a slow line, as long as they move.
  // A server in front keeps idle connections for a minute: they must not close here just before.
  const limits = { requestTimeout: 0, headersTimeout: 60_000, keepAliveTimeout: 75_000 };
  const server = createServer(limits, getRequestListener(app.fetch));
  server.setTimeout(PATIENCE_FOR_WRITES + 60_000);
  return { server, stop: () => stop(server, writes) };
}

/** Takes no more requests. The writes have ten seconds to end, all else two. */
async function stop(server: Server, writes: NamedWrites) {
  const closed = new Promise((resolve) => server.close(resolve));
  await Promise.race([writes.ended(), pause(8000)]);
  await Promise.race([closed, pause(2000)]);
}
