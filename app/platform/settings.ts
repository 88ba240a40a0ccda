import type { ApiGeneration } from '#service/groups.ts';

/** What the server's settings tell the page. They come with the page itself. */
export interface PageSettings {
  apiGeneration: ApiGeneration;
  /** Whether every exchange with the service is written to the console. */
  logRequests: boolean;
  links: Links;
  /** Where feedback goes; empty leaves it to the sender. */
  supportMailbox: string;
  /** Stands after the year at the foot of the sign-in. */
  copyright: string;
  /** Other apps that one enters with the same account. */
  accountApps: string[];
  /** Brings push messages to a plain browser, and takes events of use. */
  firebase?: FirebaseSettings | undefined;
}

/** The public settings of a project there. */
export interface FirebaseSettings {
  projectId: string;
  apiKey: string;
  appId: string;
  messagingSenderId: string;
  /** Empty where no push messages are wanted. */
  pushKey: string;
  /** Empty where no events are. */
  measurementId: string;
}

/** Pages outside the app. */
interface Links {
  /** The web site of the identity service, without a slash at the end. */
  identity: string;
  /** Its page for forgotten passwords; empty leaves them to the app's own screens. */
  recovery: string;
  identityHelp: string;
  identityPrivacy: string;
  privacy: string;
  questions: string;
  /** How the faces of children are set up. */
  faceHelp: string;
  store: string;
  /** The site whose page "viewer" shows PDF files; empty leaves them to the browser. */
  documentViewer: string;
}

export function readPageSettings(): PageSettings {
  const meta = document.querySelector<HTMLMetaElement>('meta[name=settings]');
  return { apiGeneration: 'g1', logRequests: false, ...JSON.parse(meta?.content || '{}') };
}
