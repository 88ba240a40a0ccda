import { getAnalytics, logEvent, setUserId, setUserProperties } from '@firebase/analytics';
import type { AnalyticsSink } from '../analytics';
import type { FirebaseSettings } from '../settings';
import { firebaseApp } from './app';

export function firebaseEvents(settings: FirebaseSettings): AnalyticsSink {
  const analytics = getAnalytics(firebaseApp(settings));
  return {
    logEvent: (name, parameters) => logEvent(analytics, name, parameters),
    setUserId: (id) => setUserId(analytics, id),
    setUserProperties: (properties) => setUserProperties(analytics, properties),
  };
}
