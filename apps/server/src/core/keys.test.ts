import { mkdtempSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { keysOf } from './keys.ts';

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'meradin-keys-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

test('starts after a first start that found the disk full', () => {
  const file = join(folder, 'keys.json');
  writeFileSync(file, '');
  writeFileSync(`${file}.new`, '{"signing":"ha');
  const made = keysOf(folder);
  expect(keysOf(folder)).toEqual(made);
  expect(statSync(file).mode & 0o777).toBe(0o600);
});

test('makes no new keys for old data', () => {
  writeFileSync(join(folder, 'meradin.db'), 'sales');
  expect(() => keysOf(folder)).toThrow('keys.json is missing');
});

test('never replaces keys that it can’t read', () => {
  writeFileSync(join(folder, 'keys.json'), '{"signing":"AAAA","pin":"AAAA"}');
  expect(() => keysOf(folder)).toThrow('damaged');
});
