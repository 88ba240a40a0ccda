import type { Exchange } from './service';

const WIDTH = 119;
const SECRETS = /password|token|authorization|^code$|otp|secret|checkaccountcode/i;

/** Prints an exchange with the service as a box, without passwords, tokens and codes. */
export function logExchange({ method, address, headers, body, status, reply, error }: Exchange) {
  const title = `[${method}] ${address}`;
  const lines = [
    `🍐 REQUEST ${title}`,
    ...readable(headers),
    ...(body instanceof FormData ? ['FormData'] : readable(body)),
    error === undefined ? `🍑 RESPONSE ${status} ${title}` : `⛔ ERROR ${error} ${title}`,
    ...readable(reply),
  ];
  const boxed = lines.flatMap(cut).map((line) => `LOGAPI │ ${line}`);
  console.debug(['LOGAPI ┌', ...boxed, 'LOGAPI └'].join('\n'));
}

function readable(value: unknown): string[] {
  if (value === undefined) return [];
  const hide = (key: string, part: unknown) =>
    SECRETS.test(key) && typeof part !== 'object' ? '***' : unpacked(part);
  return JSON.stringify(value, hide, 2).split('\n');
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
  return line.match(new RegExp(`.{1,${WIDTH}}`, 'gsu')) ?? [];
}
