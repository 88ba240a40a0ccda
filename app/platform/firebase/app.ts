import { getApps, initializeApp } from '@firebase/app';
import type { FirebaseSettings } from '../settings';

export function firebaseApp(settings: FirebaseSettings) {
  return getApps()[0] ?? initializeApp(settings);
}
