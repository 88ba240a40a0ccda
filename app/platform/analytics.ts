import type { FirebaseSettings } from './settings';

/** Where events of use are sent. */
export interface AnalyticsSink {
  logEvent(name: string, parameters: Record<string, string | number>): void;
  setUserId(id: string): void;
  setUserProperties(properties: Record<string, string | undefined>): void;
}

/** Without an analytics service the events stand in the debug log. */
const debugAnalytics: AnalyticsSink = {
  logEvent: (name, parameters) => console.debug('analytics', name, parameters),
  setUserId: () => {},
  setUserProperties: () => {},
};

/** Leaves the line to the first screen, in milliseconds. */
const HEAD_START = 5000;

/** Sends the events to the platform of the settings, whose code comes after the first screen. */
export function sentAnalytics(settings: FirebaseSettings | undefined): AnalyticsSink {
  if (!settings?.measurementId) return debugAnalytics;
  const sink = new Promise((resolve) => setTimeout(resolve, HEAD_START))
    .then(() => import('./firebase/events'))
    .then(({ firebaseEvents }) => firebaseEvents(settings));
  const send = (work: (sink: AnalyticsSink) => void) =>
    void sink.then(work).catch((error) => console.debug('No analytics event:', error));
  return {
    logEvent: (...event) => send((to) => to.logEvent(...event)),
    setUserId: (id) => send((to) => to.setUserId(id)),
    setUserProperties: (properties) => send((to) => to.setUserProperties(properties)),
  };
}
