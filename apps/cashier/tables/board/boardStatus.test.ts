import { expect, test } from 'vitest';
import type { TableStatus } from '../states/tableStatus';
import { boardStatusChips, matchesBoardStatusFilter, tallyBoardTables } from './boardStatus';

const table = (status: TableStatus, seats = 0, needsCleaning = false) => ({ status, seats, needsCleaning });

test('tables are counted by what they show, seats by whether somebody sits there', () => {
  const tally = tallyBoardTables([
    table('terisi', 4, true),
    table('tunggu_bayar'),
    table('kosong', 2),
    table('dirty', 0, true),
    table('lama', 0),
  ]);
  expect(tally).toMatchObject({ dipakai: 1, tunggu: 1, kosong: 1, dirty: 2 });
  expect(tally).toMatchObject({ seatsTotal: 6, seatsUsed: 4, occPct: 67 });
  expect(tallyBoardTables([]).occPct).toBe(0);
  expect(boardStatusChips(tally, 'all').map(({ key, value }) => `${key} ${value}`)).toEqual([
    'available 1',
    'occupied 2',
    'bon 0',
    'dirty 2',
  ]);
});

test('the chip that is chosen stays, also when the last table has been cleaned', () => {
  const clean = tallyBoardTables([]);
  expect(boardStatusChips(clean, 'all')).toHaveLength(3);
  expect(boardStatusChips(clean, 'dirty').at(-1)).toMatchObject({ key: 'dirty', value: 0 });
});

test.each([
  ['lama', 'all', false, true],
  ['lama', 'occupied', false, false],
  ['tunggu_bayar', 'occupied', false, true],
  ['kosong', 'available', true, true],
  ['terisi', 'dirty', true, true],
  ['terisi', 'dirty', false, false],
] as const)('"%s" among "%s", to be cleaned %s: %s', (status, filter, needsCleaning, shown) => {
  expect(matchesBoardStatusFilter(status, filter, needsCleaning)).toBe(shown);
});
