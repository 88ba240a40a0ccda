import { randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';

const FOLDER = 'node_modules/.cache';
const FILE = `${FOLDER}/sample-school.key`;

/** The key of this machine's sample, kept so that nobody has to sign in again after a restart. */
export function keptKey(): string {
  const kept = existsSync(FILE) && readFileSync(FILE, 'utf8');
  if (kept) return kept;
  const key = randomBytes(32).toString('base64url');
  try {
    mkdirSync(FOLDER, { recursive: true });
    writeFileSync(FILE, key, { mode: 0o600 });
  } catch {
    // Where nothing can be written, the key lasts as long as the server runs.
  }
  return key;
}
