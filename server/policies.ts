import type { MiddlewareHandler } from 'hono';
import type { Settings } from './settings';

/** The photos of the sample school come from this machine under its other name. */
const SAMPLE = 'http://127.0.0.1:*';

const INSTALLATIONS = 'https://firebaseinstallations.googleapis.com';
const PUSH = `${INSTALLATIONS} https://fcmregistrations.googleapis.com`;
const EVENTS = `${INSTALLATIONS} https://firebase.googleapis.com https://*.googletagmanager.com https://*.google-analytics.com https://*.analytics.google.com`;

/**
 * What the app's page may load: its own files, what the school service links to, and what push
 * messages and events of use need where they are set.
 */
export function pagePolicy({ schoolService: service = SAMPLE, page }: Settings): string {
  const { pushKey, measurementId } = page.firebase ?? {};
  const hosts = [`'self'`, service, pushKey && PUSH, measurementId && EVENTS].filter(Boolean);
  return [
    `default-src 'self'`,
    `script-src 'self'${measurementId ? ' https://www.googletagmanager.com' : ''}`,
    `connect-src ${hosts.join(' ')}`,
    `img-src 'self' https: blob: data: ${service}`,
    `media-src 'self' https: blob: ${service}`,
    `frame-src 'self' https: ${service}`,
    `frame-ancestors 'self'`,
    `object-src 'none'`,
    `base-uri 'none'`,
    `form-action 'self'`,
  ].join('; ');
}

const DATA_POLICY = [
  "default-src 'none'",
  "img-src 'self' data:",
  "style-src 'unsafe-inline'",
  "frame-ancestors 'self'",
  "form-action 'none'",
].join('; ');

const WEEK = 7 * 24 * 3600;

/**
 * For everything that is no file of the app. Users write it too, at the app's own address: run there,
 * it could read their sessions; kept by the browser, it would show to whoever signs in next.
 */
export const asData: MiddlewareHandler = async (c, next) => {
  await next();
  const { headers, status } = c.res;
  headers.set('Content-Security-Policy', DATA_POLICY);
  headers.set('X-Content-Type-Options', 'nosniff');
  const isPicture = status === 200 && headers.get('Content-Type')?.startsWith('image/');
  // Only a picture is ever kept, and so asked for again with the answer "not modified".
  const mayKeep = isPicture || status === 304;
  headers.set('Cache-Control', mayKeep ? atMostAWeek(headers.get('Cache-Control')) : 'no-store');
};

function atMostAWeek(wish: string | null): string {
  if (/no-store|no-cache/.test(wish ?? '')) return 'no-store';
  const seconds = Number(/max-age=(\d+)/.exec(wish ?? '')?.[1] ?? WEEK);
  return `private, max-age=${Math.min(seconds, WEEK)}`;
}
