import { Platform } from 'react-native';

/** Where the server is, without a closing slash; an empty text when nobody said. */
export function apiUrl(): string {
  // Written out in full: the bundler replaces these words by the value.
  const set = process.env.EXPO_PUBLIC_API_URL?.replace(/\/+$/, '');
  if (set) return isPrivateEnough(set) ? set : '';
  const origin = Platform.OS === 'web' ? globalThis.location?.origin : undefined;
  return origin?.startsWith('http') ? origin : '';
}

/**
 * A picture of the server's by the address that this device reaches it at: the server's own name for itself may be
 * "localhost", which is the tablet to a tablet.
 */
export function serverPicture(address: string): string {
  const path = /^https?:\/\/[^/]+(\/v1\/.*)$/.exec(address)?.[1];
  return path && isApiConfigured() ? apiUrl() + path : address;
}

export const isApiConfigured = () => apiUrl() !== '';

/** Other devices don't find it: each is "localhost" to itself. */
export const isOnlyHere = (address: string) =>
  /^https?:\/\/(localhost|127\.0\.0\.1|\[::1\])(:|\/|$)/i.test(address);

/** Bearers and PINs travel with the requests: a shop's Wi-Fi must not read them. */
const isPrivateEnough = (address: string) =>
  __DEV__ || /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$)/.test(address);
