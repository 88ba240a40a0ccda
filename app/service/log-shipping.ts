import type { Service } from './service';

/** Tells the service what can only be understood there, such as a face that was taken for another. */
export async function shipLog(
  service: Service,
  title: string,
  fields: Record<string, string | number | undefined>,
): Promise<void> {
  const lines = Object.entries(fields).map(([name, value]) => `${name}: ${value ?? null}`);
  const body = { level: 2, message: [title, ...lines].join('\n') };
  await service
    .post('platform', 'ElkMobiles', { body })
    .catch((error) => console.debug('The log was not shipped:', error));
}
