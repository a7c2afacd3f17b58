/*
 * Checks that a picture address naming the server's own "localhost" is moved to the configured
 * server, and that sample addresses are sorted by who can open them.
 */
import { expect, test, vi } from 'vitest';
import { reachOf, serverPicture } from './serverAddress';

test('a tablet asks its own server for pictures that the server keeps as those of “localhost”', () => {
  // The closing slash is stripped by apiUrl; otherwise two slashes would stand before "v1".
  vi.stubEnv('EXPO_PUBLIC_API_URL', 'https://kasir.kopi.test/');
  expect(serverPicture('http://localhost:4100/v1/item-photos/1')).toBe(
    'https://kasir.kopi.test/v1/item-photos/1',
  );
  expect(serverPicture('')).toBe('');
  vi.unstubAllEnvs();
});

test.each([
  ['here', 'http://localhost:4100', 'https://127.0.0.1', 'http://[::1]:4100/r/ab', ''],
  ['tills', 'https://192.168.1.10', 'https://172.31.0.2/r/ab', 'https://kasir.local', 'https://[fd12::1]'],
  ['wifi', 'http://192.168.1.10:4100', 'http://10.0.0.2', 'http://kasir/r/ab'],
  ['all', 'https://localhost.menu.test', 'http://172.32.0.2', 'https://10.menu.test', 'https://1921.68.id'],
])('whose phones open it: %s', (reach, ...addresses) => {
  expect(addresses.map(reachOf)).toEqual(addresses.map(() => reach));
});
