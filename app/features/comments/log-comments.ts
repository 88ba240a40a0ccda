/*
 * Logs comment actions under one fixed pair of analytics labels.
 */
import type { App } from '#app.ts';

export function logComments({ analytics }: Pick<App, 'analytics'>, action: string, extra?: number) {
  analytics.log('Nuôi dạy trẻ', 'Nhận xét', action, extra);
}
