/*
 * Checks which of several bases `menuAddress` picks for a token, and the reach it reports.
 */
import { expect, test } from 'vitest';
import { menuAddress } from './menuAddress';

// The wider reach wins wherever it stands in the list; between equals the first stays, as with the
// two local addresses.
test.each([
  [['https://menu.test/m/qr/', 'http://192.168.1.5/m/qr'], 'https://menu.test/m/qr/ab', 'all'],
  [['http://localhost:4100/m/qr', 'http://192.168.1.5:4100/m/qr'], 'http://192.168.1.5:4100/m/qr/ab', 'wifi'],
  [['http://172.17.0.2:4100/m/qr', 'https://menu.test/m/qr'], 'https://menu.test/m/qr/ab', 'all'],
  [['http://localhost:4100/m/qr', 'http://127.0.0.1/m/qr'], 'http://localhost:4100/m/qr/ab', 'here'],
  [['https://192.168.1.10/m/qr'], 'https://192.168.1.10/m/qr/ab', 'tills'],
])('of %o, guests get %s', (bases, url, reach) => {
  expect(menuAddress('ab', bases)).toEqual({ url, reach });
});
