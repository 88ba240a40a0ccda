/*
 * Serves the built app from memory. At the start serveFiles reads the whole folder into a map from
 * address to file, so a later change on disk shows only after a restart. The handler it returns
 * looks up the path, sets the headers and answers with 404, 304 or the body, which encoded
 * compresses if the browser accepts that. The page alone is altered on the way in: withSettings
 * writes the settings into it.
 */
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { extname, join, relative } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, gzip } from 'node:zlib';
import type { PageSettings } from '#platform/settings.ts';
import { pagePolicy } from './policies';
import type { AppFiles } from './server';
import type { Settings } from './settings';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.json': 'application/json',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.woff2': 'font/woff2',
};

const compress = { br: promisify(brotliCompress), gzip: promisify(gzip) };

interface AppFile {
  type: string;
  tag: string;
  body: Buffer;
  /**
   * Holds promises rather than buffers, so requests that come while a file is being compressed
   * share that one run.
   */
  compressed: Partial<Record<keyof typeof compress, Promise<Buffer>>>;
}

/** The built app's files, kept in memory and compressed when first asked for. */
export function serveFiles(folder: string, settings: Settings): AppFiles {
  const files = new Map<string, AppFile>();
  for (const entry of readdirSync(folder, { recursive: true, withFileTypes: true })) {
    if (!entry.isFile()) continue;
    const path = join(entry.parentPath, entry.name);
    const isPage = entry.name === 'index.html';
    const body = isPage
      ? Buffer.from(withSettings(readFileSync(path, 'utf8'), settings.page))
      : readFileSync(path);
    // Hashed after the settings are put in, so a changed setting also changes the page's tag and
    // browsers fetch it anew.
    const tag = `"${createHash('sha256').update(body).digest('base64url').slice(0, 16)}"`;
    const type = TYPES[extname(path)] ?? 'application/octet-stream';
    // The page is known only as '/'; a request for /index.html gets 404.
    files.set(isPage ? '/' : `/${relative(folder, path)}`, { type, tag, body, compressed: {} });
  }

  return async ({ req: { raw: request } }) => {
    const { pathname } = new URL(request.url);
    const file = files.get(pathname);
    if (!file) return new Response('Not found', { status: 404 });
    const headers = new Headers({
      'Content-Type': file.type,
      ETag: file.tag,
      Vary: 'Accept-Encoding',
      'X-Content-Type-Options': 'nosniff',
      // The names of the built files change with their content.
      'Cache-Control': pathname.startsWith('/assets/')
        ? 'public, max-age=31536000, immutable'
        : 'no-cache',
    });
    if (pathname === '/') {
      headers.set('Content-Security-Policy', pagePolicy(settings));
      headers.set('Referrer-Policy', 'same-origin');
    }
    if (request.headers.get('If-None-Match') === file.tag) {
      return new Response(null, { status: 304, headers });
    }
    return new Response(new Uint8Array(await encoded(file, request, headers)), { headers });
  };
}

async function encoded(file: AppFile, request: Request, headers: Headers): Promise<Buffer> {
  const accepted = request.headers.get('Accept-Encoding') ?? '';
  const encoding = (['br', 'gzip'] as const).find((one) => accepted.includes(one));
  // PNG, JPEG and WOFF2 are compressed already and go out as they are, while 'image/svg+xml'
  // matches by its 'svg'.
  if (!encoding || !/text|json|svg/.test(file.type)) return file.body;
  // Changes the caller's headers, which works because the caller awaits the body before it builds
  // the response from them.
  headers.set('Content-Encoding', encoding);
  file.compressed[encoding] ??= compress[encoding](file.body);
  return file.compressed[encoding];
}

/** The page is told its settings in its head, since no inline script may run. */
export function withSettings(html: string, settings: PageSettings): string {
  // The ampersand goes first, or those of the new &quot; would be escaped again. {"a":1} becomes
  // {&quot;a&quot;:1}.
  const json = JSON.stringify(settings).replaceAll('&', '&amp;').replaceAll('"', '&quot;');
  return html.replace('name="settings" content=""', `name="settings" content="${json}"`);
}
