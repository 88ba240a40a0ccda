import { getMessaging, getToken } from '@firebase/messaging';
import type { FirebaseSettings } from '../settings';
import { firebaseApp } from './app';

export function fetchPushToken(
  settings: FirebaseSettings,
  serviceWorkerRegistration: ServiceWorkerRegistration,
): Promise<string> {
  const options = { vapidKey: settings.pushKey, serviceWorkerRegistration };
  return getToken(getMessaging(firebaseApp(settings)), options);
}
