/**
 * A kindergarten in memory that answers as the school service does.
 *
 * Each feature has a folder here, as in the app, named in the list `features` below:
 * - It exports `endpoints()` with its addresses, whole and as the service spells them. `c.var` holds
 *   the school, the user and the employee who ask; `bodyOf` and `queryOf` read what was sent and
 *   refuse what has another shape than their schema.
 * - People and classes come from `School`. Its `child` and `classroom` refuse ids it doesn't know.
 *   Whether a child was there on a day is told by `attendanceOn`.
 * - All else is derived with `draw`, `pick`, `between` and `guid`: the same child and day always give
 *   the same. What is written is kept in a `perSchool(() => new Map())` beside the endpoints; other
 *   features may import it. A module itself keeps nothing, since every test has a school of its own.
 */
import { randomUUID } from 'node:crypto';
import { bodyLimit } from 'hono/body-limit';
import { accounts } from './account/accounts';
import { passwords } from './account/passwords';
import { openSession, signIn } from './account/sign-in';
import { systems } from './account/systems';
import { activities } from './activities/activities';
import { attendance } from './attendance/attendance';
import { assistant } from './comments/assistant';
import { comments } from './comments/comments';
import { templates } from './comments/templates';
import { todayPlan } from './comments/today-plan';
import { evaluations } from './evaluations/evaluations';
import { faceConfigs } from './face/face-configs';
import { FaceSight, vizorInProcess } from './face/vizor';
import { fees } from './fees/fees';
import { files, Uploads } from './files';
import { home } from './home/home';
import { leave } from './leave/leave';
import { meals } from './meals/meals';
import { measurements } from './measurements/measurements';
import { medicine } from './medicine/medicine';
import { messages } from './messages/messages';
import { notifications } from './notifications/notifications';
import { School } from './school';
import { checkSession } from './service/checks';
import { endpoints } from './service/endpoints';
import { Faults, strikeFaults } from './service/faults';
import { recordWrites, type Write } from './service/log';
import { Tokens } from './service/tokens';
import { User } from './service/user';
import { students } from './students/students';
import { timeKeeping } from './time-keeping/time-keeping';

const features = [
  signIn,
  passwords,
  systems,
  files,
  notifications,
  attendance,
  faceConfigs,
  timeKeeping,
  messages,
  comments,
  templates,
  todayPlan,
  medicine,
  leave,
  assistant,
  evaluations,
  students,
  measurements,
  meals,
  activities,
  fees,
  home,
];

/** Ten photos of a phone's camera, in bytes. */
const LARGEST_BODY = 50e6;

const service = endpoints();
service.use(
  '/apis/*',
  bodyLimit({ maxSize: LARGEST_BODY }),
  recordWrites,
  strikeFaults,
  checkSession,
);
for (const part of features) service.route('/', part);
service.post('/vizor.Vizor/*', strikeFaults, (c) => c.env.sample.faceService(c.req.raw));
service.notFound((c) => c.json({ Message: `No ${c.req.method} ${c.req.path} here` }, 404));

/** With what to sign in, and what each account shows. */
export const sampleAccounts = accounts.map(({ userName, password, shows }) => ({
  userName,
  password,
  shows,
}));

export interface SampleOptions {
  /** How many children the first school has. */
  children?: number;
  now?: () => Date;
  /** Signs the tokens. With another one those from before are refused. */
  key?: string;
  /** Whether `log` is written, which only tests read. */
  isLogged?: boolean;
}

export class SampleSchool {
  readonly now: () => Date;
  /** The first one is the large one. */
  readonly schools: readonly [School, School, School];
  readonly users = accounts.map((account) => new User(account));
  readonly tokens: Tokens;
  readonly uploads = new Uploads();
  readonly faults = new Faults();
  readonly sight = new FaceSight();
  readonly faceService = vizorInProcess(this);
  /** The writes that have arrived, the oldest first. */
  readonly log: Write[] = [];
  readonly isLogged: boolean;

  constructor(options: SampleOptions) {
    const { children = 150, now = () => new Date() } = options;
    const { key = randomUUID(), isLogged = true } = options;
    this.now = now;
    this.isLogged = isLogged;
    this.tokens = new Tokens(now, key);
    this.schools = [
      new School('Mầm non Hoa Sen', '12 Nguyễn Trãi, Hà Nội', 0, children, now),
      new School('Mầm non Sao Mai', '45 Lê Lợi, Đà Nẵng', 1, 40, now),
      new School('Mầm non Ánh Dương', '8 Trần Phú, Cần Thơ', 2, 25, now),
    ];
  }

  /** The session of somebody who is signed in, for tests that begin there. */
  sessionOf(userName: string) {
    const user = this.users.find(({ account }) => account.userName === userName);
    if (!user) throw new Error(`No account "${userName}"`);
    return openSession(this, user);
  }

  /** Stands in for the global `fetch`; an address may be relative. */
  readonly fetch = (input: RequestInfo | URL, init?: RequestInit): Promise<Response> => {
    const request =
      input instanceof Request ? input : new Request(new URL(input, 'http://sample.example'), init);
    const { signal } = request;
    const cancelled = new Promise<never>((_, reject) => {
      if (signal.aborted) reject(signal.reason);
      signal.addEventListener('abort', () => reject(signal.reason));
    });
    return Promise.race([cancelled, this.answer(request)]);
  };

  /** Does what it is asked also when whoever asked has gone. */
  async answer(request: Request): Promise<Response> {
    return service.fetch(request, { sample: this });
  }
}

export function createSampleSchool(options: SampleOptions = {}): SampleSchool {
  return new SampleSchool(options);
}
