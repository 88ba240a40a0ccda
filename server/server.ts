import { createServer, type Server } from 'node:http';
import { getRequestListener, type HttpBindings } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import type { SampleSchool } from '../sample-school';
import { serveFaces } from './face';
import { forward } from './forward';
import type { Settings } from './settings';

type Env = { Bindings: HttpBindings };
export type AppFiles = (context: Context<Env>) => Response | Promise<Response>;

interface ServerParts {
  settings: Settings;
  /** Answers when no school service is set. */
  sample: SampleSchool | undefined;
  appFiles: AppFiles;
}

/** Serves the app, and takes its requests to the school service and nowhere else. */
export function createAppServer({ settings, sample, appFiles }: ServerParts): Server {
  const app = new Hono<Env>();
  app.get('/health', (c) => c.json({ ok: true }));
  app.all('/apis/*', (c) => {
    if (sample) return sample.fetch(c.req.raw);
    const { pathname, search } = new URL(c.req.url);
    return forward(c.env.incoming, new URL(pathname + search, settings.schoolService));
  });
  const faces = serveFaces(settings, sample);
  app.post('/vizor.Vizor/*', (c) => faces(c.req.raw));
  if (sample) app.all('/sample/*', (c) => sample.fetch(c.req.raw));
  app.get('*', appFiles);
  return createServer(getRequestListener(app.fetch));
}
