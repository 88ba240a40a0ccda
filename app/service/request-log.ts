import type { Exchange } from './service';

const WIDTH = 119;
const SECRETS = /password|token|authorization|^code$|otp|secret|checkaccountcode/i;

const TOP = `┌${'─'.repeat(120)}`;
const SEPARATOR = `├${'┄'.repeat(120)}`;
const BOTTOM = `└${'─'.repeat(120)}`;

/** Prints an exchange with the service as two boxes, without passwords, tokens and codes. */
export function logExchange({ method, address, headers, body, status, reply, error }: Exchange) {
  const names = Object.entries(headers).map(([name, value]) => `"${name}": ${hide(name, value)}`);
  const content = body instanceof FormData ? ['FormData'] : readable(body);
  print(`🍐 REQUEST`, `[${method}] ${address}`, names, content);
  const isRefused = status === undefined || status >= 300;
  if (isRefused) print('⛔ ERROR', `${error ?? status} ${address}`, readable(reply));
  else print('🍑 RESPONSE', `[${method}] ${status} ${address}`, readable(reply));
}

function print(kind: string, title: string, ...parts: string[][]) {
  const lines = parts.flatMap((part) => [...part.flatMap(cut), SEPARATOR]);
  const box = [
    TOP,
    ...cut(`${kind} ${title}`),
    SEPARATOR,
    ...lines,
    ...cut(`${kind} END ${title}`),
  ];
  console.debug([...box, BOTTOM].map((line) => `LOGAPI ${line}`).join('\n'));
}

function readable(value: unknown): string[] {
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
    return '***';
  }
}

function cut(line: string): string[] {
  const pieces = line.match(new RegExp(`.{1,${WIDTH}}`, 'gsu')) ?? [];
  return pieces.map((piece) => `│ ${piece}`);
}
