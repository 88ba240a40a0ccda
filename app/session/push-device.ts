import type { Service } from '#service/service.ts';
import type { Session } from './session';

/** Push messages reach the devices that the notification service knows. */
export async function registerDevice(service: Service, session: Session) {
  const DeviceToken = session.storage.read('deviceToken');
  if (!session.isLoggedIn || !DeviceToken) return;
  await service
    .post('notification', 'Devices', { body: { DeviceType: 1, DeviceToken } })
    .catch((error) => console.debug('The device is not registered:', error));
}

export async function unregisterDevice(service: Service, session: Session) {
  await service.delete('notification', 'Devices', {
    // Nobody waits long to be signed out.
    signal: AbortSignal.timeout(5000),
    body: {
      UserID: null,
      DeviceToken: session.storage.read('deviceToken') ?? null,
      DeviceType: 1,
      DeviceStatus: 0,
      AppType: 2,
      UserType: 2,
    },
  });
}
