import { X509Certificate } from 'node:crypto';
import { readFileSync } from 'node:fs';
import type { FirebaseSettings, PageSettings } from '#platform/settings.ts';

export interface Settings {
  port: number;
  host: string;
  /** Origin of the school service; without it the sample school answers. */
  schoolService: string | undefined;
  /** Without it the sample's own serves the sample school, and nobody a real one. */
  faceService: FaceService | undefined;
  /** Whether a server in front names the caller in X-Forwarded-For. */
  isBehindProxy: boolean;
  sampleChildren: number;
  page: PageSettings;
}

export interface FaceService {
  /** Host and port. */
  address: string;
  /** Whose certificates it has to show; without it those that the machine trusts. */
  authority: string | undefined;
}

/** Reads the settings from the environment. A wrong one stops the start and says what to do. */
export function readSettings(env: Record<string, string | undefined>): Settings {
  const schoolService = origin(env, 'SCHOOL_SERVICE');
  /** A page that no setting names is looked for at the front door of the service's own site. */
  const link = (name: string, samplePage: string) =>
    webAddress(env, name) || schoolService || `/sample/documents/${samplePage}`;
  const identitySite = webAddress(env, 'IDENTITY_SITE').replace(/\/$/, '');
  return {
    port: wholeNumber(env, 'PORT', 8080, 0, 65_535),
    host: env.HOST || '127.0.0.1',
    schoolService,
    faceService: faceService(env),
    isBehindProxy: oneOf(env, 'BEHIND_PROXY', ['0', '1']) === '1',
    sampleChildren: wholeNumber(env, 'SAMPLE_CHILDREN', 150, 1, 5000),
    page: {
      apiGeneration: oneOf(env, 'API_GENERATION', ['g1', 'g2']),
      logRequests: oneOf(env, 'LOG_REQUESTS', ['0', '1']) === '1',
      links: {
        identity: identitySite || link('IDENTITY_SITE', 'identity'),
        recovery: identitySite && `${identitySite}/account/forgotpasswordphone`,
        identityHelp: link('IDENTITY_HELP', 'identity-help'),
        identityPrivacy: link('IDENTITY_PRIVACY', 'identity-privacy'),
        privacy: link('PRIVACY_POLICY', 'privacy'),
        questions: link('QUESTIONS_PAGE', 'questions'),
        faceHelp: link('FACE_HELP', 'face-help'),
        // The app's own address brings its newest version.
        store: webAddress(env, 'STORE_PAGE') || '/',
        documentViewer: webAddress(env, 'DOCUMENT_VIEWER').replace(/\/$/, ''),
      },
      supportMailbox: mailbox(env, 'SUPPORT_MAILBOX'),
      copyright: env.COPYRIGHT || 'Tavo',
      firebase: firebase(env),
      accountApps: (env.ACCOUNT_APPS || 'Ovan mầm non').split(',').map((name) => name.trim()),
    },
  };
}

type Env = Record<string, string | undefined>;

function wholeNumber(env: Env, name: string, without: number, min: number, max: number): number {
  const value = env[name] ? Number(env[name]) : without;
  if (Number.isInteger(value) && value >= min && value <= max) return value;
  throw new Error(`${name} is "${env[name]}", but must be a whole number from ${min} to ${max}.`);
}

function origin(env: Env, name: string): string | undefined {
  const value = env[name];
  if (!value) return undefined;
  const url = URL.canParse(value) ? new URL(value) : undefined;
  if (url && /^https?:$/.test(url.protocol) && url.pathname === '/' && !url.search)
    return url.origin;
  throw new Error(`${name} is "${value}", but must be an origin such as https://school.example.`);
}

function faceService(env: Env): FaceService | undefined {
  const authority = certificate(env, 'FACE_SERVICE_CA');
  const address = env.FACE_SERVICE;
  if (!address) return undefined;
  if (/^[^\s/:]+:\d+$/.test(address)) return { address, authority };
  throw new Error(
    `FACE_SERVICE is "${address}", but must be host and port, such as faces.example:9900.`,
  );
}

function certificate(env: Env, name: string): string | undefined {
  const file = env[name];
  if (!file) return undefined;
  try {
    const text = readFileSync(file, 'utf8');
    new X509Certificate(text);
    return text;
  } catch {
    throw new Error(`${name} is "${file}", but must be a file with a certificate.`);
  }
}

/** One of the two keys turns it on; then the project must be known, too. */
function firebase(env: Env): FirebaseSettings | undefined {
  const { FIREBASE_PUSH_KEY: pushKey = '', FIREBASE_MEASUREMENT_ID: measurementId = '' } = env;
  if (!pushKey && !measurementId) return undefined;
  const needed = (name: string) => {
    const value = env[name];
    if (value) return value;
    throw new Error(
      `${name} is "", but must be that of the project which the other keys are from.`,
    );
  };
  return {
    projectId: needed('FIREBASE_PROJECT_ID'),
    apiKey: needed('FIREBASE_API_KEY'),
    appId: needed('FIREBASE_APP_ID'),
    messagingSenderId: needed('FIREBASE_SENDER_ID'),
    pushKey,
    measurementId,
  };
}

function webAddress(env: Env, name: string): string {
  const value = env[name] ?? '';
  if (!value || (/^https?:/.test(value) && URL.canParse(value))) return value;
  throw new Error(
    `${name} is "${value}", but must be a web address such as https://school.example.`,
  );
}

function mailbox(env: Env, name: string): string {
  const value = env[name] ?? '';
  if (!value || /^[^\s@?&]+@[^\s@?&]+$/.test(value)) return value;
  throw new Error(`${name} is "${value}", but must be an address such as help@school.example.`);
}

function oneOf<const Value extends string>(env: Env, name: string, values: [Value, ...Value[]]) {
  const value = env[name] || values[0];
  const known = values.find((one) => one === value);
  if (known) return known;
  throw new Error(`${name} is "${value}", but must be one of ${values.join(', ')}.`);
}
