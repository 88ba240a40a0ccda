import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { createServer } from 'vite';
import type { PageSettings } from '#platform/settings.ts';
import { withSettings } from './files';
import type { AppFiles } from './server';

/** The app's sources as they are now; the page reloads when one is saved. */
export async function serveSources(settings: PageSettings): Promise<AppFiles> {
  const vite = await createServer({
    appType: 'mpa',
    server: { middlewareMode: true },
    plugins: [{ name: 'settings', transformIndexHtml: (html) => withSettings(html, settings) }],
  });
  return (c) => {
    vite.middlewares(c.env.incoming, c.env.outgoing);
    return RESPONSE_ALREADY_SENT;
  };
}
