/*
 * Checks the table picker's helpers for search, whole codes and recent tables. The label function
 * here gives back the typed area, so a search by area needs no translations.
 */
import { expect, test } from 'vitest';
import { setStringSync } from '../../api/storage/fastStorage';
import { readRecentTables, rememberRecentTable, searchTables, tableWithCode } from './pickerChoices';

const table = (code: string, area = '') => ({ id: code, code, area });
const tables = [table('T10'), table('A2', 'Teras'), table('t1'), table('T2')];
const codes = (query: string) =>
  searchTables(tables, query, (_, typed) => typed ?? '').map(({ code }) => code);

test('finds tables by how their code begins, then by their area', () => {
  expect(codes(' ')).toEqual(['A2', 't1', 'T2', 'T10']);
  // Codes win over areas: A2 comes last, found only through the "t" in Teras.
  expect(codes('t')).toEqual(['t1', 'T2', 'T10', 'A2']);
  expect(codes('9')).toEqual([]);
});

test('a whole code chooses its table, unless two have it', () => {
  expect(tableWithCode(tables, 'T1 ')?.code).toBe('t1');
  expect(tableWithCode([...tables, table('T1')], 't1')).toBeUndefined();
  expect(tableWithCode([table('')], ' ')).toBeUndefined();
});

test('remembers the last four tables of an outlet, whatever was stored', () => {
  const key = 'meradin.meja.recent.1';
  setStringSync(key, '{"broken"');
  expect(readRecentTables('1')).toEqual([]);
  setStringSync(key, JSON.stringify(['A', 7, 'B', 'C', 'D', 'E']));
  // The 7 is dropped and E is cut as the fifth, which leaves A, B, C, D. C then moves to the front
  // instead of appearing twice.
  rememberRecentTable('1', 'C');
  expect(readRecentTables('1')).toEqual(['C', 'A', 'B', 'D']);
  expect(readRecentTables('2')).toEqual([]);
});
