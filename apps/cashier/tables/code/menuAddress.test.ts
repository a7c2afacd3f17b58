import { expect, test } from 'vitest';
import { menuAddress } from './menuAddress';

test.each([
  [['https://menu.test/m/qr/', 'http://192.168.1.5/m/qr'], 'https://menu.test/m/qr/ab', false],
  [['http://localhost:4100/m/qr', 'http://192.168.1.5:4100/m/qr'], 'http://192.168.1.5:4100/m/qr/ab', false],
  [['http://localhost:4100/m/qr', 'http://127.0.0.1/m/qr'], 'http://localhost:4100/m/qr/ab', true],
  [['https://localhost.menu.test/m/qr'], 'https://localhost.menu.test/m/qr/ab', false],
])('of %o, guests get %s', (bases, url, isOnlyHere) => {
  expect(menuAddress('ab', bases)).toEqual({ url, isOnlyHere });
});
