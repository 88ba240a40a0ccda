/*
 * Turns calls from the host application into work in the app. The method name picks a handler from
 * one table, and the handler gets the app and the argument string; what it returns is dropped.
 * Handlers that expect structure pass the string through parseJson, and those for tokens and
 * analytics then check it against a schema, so an argument that fails the check ends in a debug
 * line.
 */
import { safeParse } from 'valibot';
import type { App } from '#app.ts';
import { int, record, text } from '#service/reply.ts';
import { registerDevice } from '#session/push-device.ts';
import { TokenRefreshResult } from '#session/records.ts';

const AnalyticsRequest = record({
  feature: record({ feature: text, nestedFeature: text }),
  action: record({ action: text }),
  quantity: int,
});

/** Answers what the host application calls. */
export function answerHost(app: App) {
  app.host.listen((method, argument) => {
    const answer = answers[method];
    if (answer) answer(app, argument);
    else console.debug('The host called something unknown:', method);
  });
}

type Answer = (app: App, argument: string) => unknown;

/**
 * Lifecycle reads and clears this flag on the next return: while the day is the same, it then
 * announces posts alone.
 */
const comesFromHost: Answer = ({ storage }) => storage.write('isOpenNativeView', true);

const answers: Record<string, Answer> = {
  isOpenNativeView: comesFromHost,
  BackFromNative: comesFromHost,
  // Empty entries keep known calls out of the log of unknown ones.
  CachedLogin: () => {},
  StatusTracking: () => {},

  DataDeviceToken({ service, session, storage }, token) {
    if (!token) return;
    storage.write('deviceToken', token);
    void registerDevice(service, session);
  },

  ActionUpdateToken({ session }, argument) {
    const tokens = safeParse(TokenRefreshResult, parseJson(argument));
    if (!tokens.success) return console.debug('The host sent no tokens');
    // Those of a user who has signed out meanwhile are not kept.
    if (session.isLoggedIn) session.saveTokens(tokens.output);
  },

  // Unreadable JSON still fires the event, with data undefined.
  DataFromNoti: ({ events }, argument) =>
    events.fire('notificationTapped', { data: parseJson(argument) }),

  postIsInvalid: async ({ layers }) => (await import('./invalid-post')).showInvalidPost(layers),
  VideoStoragePolicy: ({ navigator }) => navigator.open('/videoStoragePolicy'),
  ExpiredToken: (app) => app.endExpiredSession(),

  ActionAnalytic({ analytics }, argument) {
    const request = safeParse(AnalyticsRequest, parseJson(argument));
    if (!request.success) return console.debug('The host sent no event');
    const { feature = {}, action = {}, quantity } = request.output;
    analytics.log(
      feature.feature ?? '',
      feature.nestedFeature ?? '',
      action.action ?? '',
      quantity,
    );
  },
};

function parseJson(argument: string): unknown {
  try {
    return JSON.parse(argument);
  } catch {
    return undefined;
  }
}
