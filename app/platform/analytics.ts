/** Where events of use are sent. */
export interface AnalyticsSink {
  logEvent(name: string, parameters: Record<string, string | number>): void;
  setUserId(id: string): void;
  setUserProperties(properties: Record<string, string | undefined>): void;
}

/** Without an analytics service the events stand in the debug log. */
export const debugAnalytics: AnalyticsSink = {
  logEvent: (name, parameters) => console.debug('analytics', name, parameters),
  setUserId: () => {},
  setUserProperties: () => {},
};
