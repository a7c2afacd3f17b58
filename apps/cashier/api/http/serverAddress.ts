import { whoOpens } from '@meradin/domain/device/whoOpens';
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

/**
 * Whose phones open an address: all; those in the shop's Wi-Fi; only its tills, which trust its own certificate; or
 * nobody's, since each device is "localhost" to itself.
 */
export const REACHES = ['all', 'wifi', 'tills', 'here'] as const;
export type Reach = (typeof REACHES)[number];

export function reachOf(address: string): Reach {
  const [, secure] = /^http(s?):\/\//i.exec(address) ?? [];
  const openers = whoOpens(address);
  if (secure === undefined || openers === 'computer') return 'here';
  if (openers === 'everybody') return 'all';
  return secure ? 'tills' : 'wifi';
}

export const opensForGuests = (reach: Reach): boolean => reach === 'all' || reach === 'wifi';

/** Bearers and PINs travel with the requests: a shop's Wi-Fi must not read them. */
const isPrivateEnough = (address: string) =>
  __DEV__ || /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$)/.test(address);
