/*
 * Checks when a label names the station beside the round: while dishes at another station are
 * open, or when only some of the shown lines are meant.
 */
import { expect, test } from 'vitest';
import { groupRounds } from '../board/rounds';
import { aRow } from '../board/rows.fixture';
import { partLabel } from './partLabel';

test('a station that is done speaks for itself until the others are, too', () => {
  const bar = aRow({ item_id: 'kopi', kitchen_station: 'Bar' });
  const sate = aRow({ item_id: 'sate' });
  const labelOf = (rows: (typeof bar)[], station: string, lines?: (typeof bar)[]) =>
    partLabel((key) => key, groupRounds(rows, station)[0]!, lines);
  expect(labelOf([bar, sate], 'Bar')).toMatch(/ · Bar$/);
  expect(labelOf([bar, sate], '')).not.toContain('·');
  expect(labelOf([bar, sate], '', [bar])).toMatch(/ · Bar$/);
  // With the other dish ready, the round's name is enough again.
  expect(labelOf([bar, { ...sate, state: 'ready' }], 'Bar')).not.toContain('·');
});
