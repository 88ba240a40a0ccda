import { createServer, type Server } from 'node:http';
import { getRequestListener, type HttpBindings } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import type { SampleSchool } from '../sample-school';
import { serveFaces } from './face';
import { forwardTo } from './forward';
import { onlyOnce } from './once';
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
export function createAppServer({ settings, sample, appFiles }: ServerParts): Server {
  const app = new Hono<Env>();
  for (const path of ['/health', '/apis/*', '/vizor.Vizor/*', '/sample/*']) app.use(path, asData);
  app.get('/health', (c) => c.json({ ok: true }));
  app.use('/apis/*', onlyOnce());
  if (settings.schoolService) {
    app.on(METHODS, '/apis/*', forwardTo(settings.schoolService, settings));
  } else if (sample) {
    for (const path of ['/apis/*', '/sample/*']) app.all(path, (c) => sample.fetch(c.req.raw));
  }
  const faces = serveFaces(settings, sample);
  app.post('/vizor.Vizor/*', (c) => faces(c.req.raw));
  app.get('*', appFiles);
  // Photos may take long on a slow line, as long as they move.
  const limits = { requestTimeout: 0, headersTimeout: 60_000 };
  return createServer(limits, getRequestListener(app.fetch)).setTimeout(120_000);
}
