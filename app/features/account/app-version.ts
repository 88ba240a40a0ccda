/** The version by which the service decides whether there is a newer one. */
export const APP_VERSION = '11.1';
