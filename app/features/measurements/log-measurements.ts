/*
 * Logs an action under the two fixed labels that all measurements share.
 */
import type { App } from '#app.ts';

export function logMeasurements({ analytics }: App, action: string) {
  analytics.log('Nuôi dạy trẻ', 'Sức khỏe', action);
}
