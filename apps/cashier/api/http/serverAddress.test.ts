import { expect, test, vi } from 'vitest';
import { serverPicture } from './serverAddress';

test('a tablet asks its own server for pictures that the server keeps as those of “localhost”', () => {
  vi.stubEnv('EXPO_PUBLIC_API_URL', 'https://kasir.kopi.test/');
  expect(serverPicture('http://localhost:4100/v1/item-photos/1')).toBe(
    'https://kasir.kopi.test/v1/item-photos/1',
  );
  expect(serverPicture('')).toBe('');
  vi.unstubAllEnvs();
});
