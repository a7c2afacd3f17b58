/*
 * Sorts sample addresses by who can open them, with near misses for the patterns.
 */
import { expect, test } from 'vitest';
import { whoOpens } from './whoOpens.ts';

// The first text of a row is the answer expected for the rest. 172.31 is the last private block
// and 172.32 lies outside. "[fc::1]" isn't local, as its first group has two digits instead of
// four.
test.each([
  ['computer', 'http://localhost:4100/r/ab', 'https://127.0.0.1', 'http://[::1]:4100', 'localhost', ''],
  ['shop', 'http://192.168.1.10:4100/r/ab', 'https://10.0.0.2', 'http://172.31.0.2', 'http://169.254.7.7'],
  ['shop', 'https://[fd12::1]:443/r/ab', 'http://[fe80::1]', '192.168.1.10'],
  ['shop', 'http://kasir:4100', 'HTTPS://Kasir.Local', 'https://toko.home/r/ab', 'https://toko.home.arpa'],
  ['everybody', 'https://kopi.example/r/ab', 'https://3kopi.example:8443', 'https://home.example'],
  ['everybody', 'http://172.32.0.2', 'http://203.0.113.7:4100', 'https://[2001:db8::1]', 'https://[fc::1]'],
  ['everybody', 'https://localhost.kopi.example', 'https://127.kopi.example', 'https://192.168.kopi.example'],
])('opened by: %s', (openers, ...addresses) => {
  expect(addresses.map(whoOpens)).toEqual(addresses.map(() => openers));
});
