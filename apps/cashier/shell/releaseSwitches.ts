/**
 * What is built and not offered yet. A build gets it by its environment; `metro.config.js` leaves its code and texts out of
 * all others.
 */
export const MARKETPLACE_RELEASE = { till: process.env.EXPO_PUBLIC_MARKETPLACE === '1' };
