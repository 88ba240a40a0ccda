/*
 * Turns an exchange into two framed blocks of text, one for the request and one for the answer or
 * error, and prints each with a single `console.debug`. Headers and JSON bodies pass through
 * `hide` before they are cut to the width of the box.
 */
import type { Exchange } from './service';

/**
 * With the two characters that `cut` puts in front, a full line has 121, as long as the borders.
 */
const WIDTH = 119;
const SECRETS = /password|token|authorization|^code$|otp|secret|checkaccountcode|idempotency-key/i;

const TOP = `┌${'─'.repeat(120)}`;
const SEPARATOR = `├${'┄'.repeat(120)}`;
const BOTTOM = `└${'─'.repeat(120)}`;

/** Prints an exchange with the service as two boxes, without passwords, tokens and codes. */
export function logExchange({ method, address, headers, body, response, reply, error }: Exchange) {
  const asked = `[${method}] ${address}`;
  const content = body instanceof FormData ? ['FormData'] : readable(body);
  print('🍐 REQUEST', asked, asked, headerLines(Object.entries(headers)), [], content);
  const { status, statusText } = response ?? {};
  const answer = `${status} ${statusText}`;
  // Without a response there is no status either, so the error takes its place in the title.
  if (!response?.ok) print('⛔ ERROR', `${error ?? answer} ${address}`, address, readable(reply));
  else {
    const title = `[${method}] ${answer} ${address}`;
    print('🍑 RESPONSE', title, asked, headerLines([...response.headers]), readable(reply));
  }
}

function print(kind: string, title: string, end: string, ...parts: string[][]) {
  // An empty part still gets its separator.
  const lines = parts.flatMap((part) => [...part.flatMap(cut), SEPARATOR]);
  const box = [TOP, ...cut(`${kind} ${title}`), SEPARATOR, ...lines, ...cut(`${kind} END ${end}`)];
  console.debug([...box, BOTTOM].map((line) => `LOGAPI ${line}`).join('\n'));
}

function headerLines(headers: [string, string][]): string[] {
  return headers.map(([name, value]) => `"${name}": ${hide(name, value)}`);
}

function readable(value: unknown): string[] {
  // `JSON.stringify` walks into whatever `hide` returns, so the fields of unpacked JSON text are
  // checked by name as well.
  return value === undefined ? [] : JSON.stringify(value, hide, 2).split('\n');
}

function hide(name: string, part: unknown): unknown {
  return SECRETS.test(name) && typeof part !== 'object' ? '***' : unpacked(part);
}

/** Some replies hold a record as JSON text, with secrets of its own. */
function unpacked(part: unknown): unknown {
  if (typeof part !== 'string' || !/^\s*[{[]/.test(part)) return part;
  try {
    return JSON.parse(part);
  } catch {
    // Text that doesn't parse can't be searched for secret names, so all of it is hidden.
    return '***';
  }
}

function cut(line: string): string[] {
  // 250 characters give pieces of 119, 119 and 12. The `u` flag keeps an emoji's surrogate pair
  // together.
  const pieces = line.match(new RegExp(`.{1,${WIDTH}}`, 'gsu')) ?? [];
  return pieces.map((piece) => `│ ${piece}`);
}
