import type { FirebaseSettings } from './settings';

/** Push messages that the browser brings. In a host application the host does all of this. */
export interface Push {
  /** Whether messages may be shown; nothing where none can come. */
  readonly permission: NotificationPermission | undefined;
  /** Lets the browser ask the user; only in answer to a tap. */
  askPermission(): Promise<void>;
  /** Under which messages reach this device, once they may be shown. Offline it never comes. */
  token(): Promise<string | undefined>;
  /** Ends the messages, also offline, and takes away those that show. The next token is a new one. */
  giveUp(): Promise<void>;
  /** Takes away the messages that show. */
  clear(): Promise<void>;
  /** Tells of messages that arrive, or that the user taps: also of the tap that has opened the app. */
  on(event: 'arrived' | 'tapped', heard: (data: unknown) => void): void;
}

export const noPush: Push = {
  permission: undefined,
  askPermission: async () => {},
  token: async () => undefined,
  giveUp: async () => {},
  clear: async () => {},
  on: () => {},
};

export function browserPush(settings: FirebaseSettings | undefined): Push {
  // Not every browser has all of it, and none has without https.
  const isPossible = 'serviceWorker' in navigator && 'PushManager' in window;
  if (!settings?.pushKey || !isPossible) return noPush;
  const { serviceWorker } = navigator;

  const clear = async () => {
    const shown = await (await serviceWorker.getRegistration())?.getNotifications();
    for (const notification of shown ?? []) notification.close();
  };

  return {
    get permission() {
      return Notification.permission;
    },
    askPermission: async () => void (await Notification.requestPermission()),
    async token() {
      if (Notification.permission !== 'granted') return undefined;
      const worker = await serviceWorker.register('/push-worker.js');
      return (await import('./firebase/push-token')).fetchPushToken(settings, worker);
    },
    async giveUp() {
      const worker = await serviceWorker.getRegistration();
      await (await worker?.pushManager.getSubscription())?.unsubscribe();
      await clear();
    },
    clear,
    on(event, heard) {
      serviceWorker.addEventListener('message', ({ data }) => {
        if (data?.push === event) heard(data.data);
      });
    },
  };
}
