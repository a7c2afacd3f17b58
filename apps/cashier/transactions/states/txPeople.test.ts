/*
 * Checks who is found as having served an order, which work counts as unassigned, and which lines
 * must not be merged.
 */
import { expect, test } from 'vitest';
import { aRecentLine, aRecentOrder } from '../recentOrder.fixture';
import { groupOrderLines } from './groupOrderLines';
import { hasUnassigned, isServedBy, servedBy } from './txPeople';

const andi = { staff_id: 'a', name: 'Andi', kind: 'utama' } as const;
const budi = { staff_id: 'b', name: 'Budi H.', kind: 'asisten' } as const;
const cut = aRecentLine({ name: 'Potong', staff_slot: 'service', staff: [andi] });

test('sales are found by who served, and by work that nobody is named on', () => {
  const both = aRecentOrder({ lines: [{ ...cut, staff: [andi, budi] }, cut] });
  // Andi is on both lines but listed once, at the place of his first.
  expect(servedBy([both])).toMatchObject([{ name: 'Andi' }, { name: 'Budi H.' }]);
  expect([isServedBy(both, 'b'), isServedBy(both, 'c'), hasUnassigned(both)]).toEqual([true, false, false]);
  expect(servedBy([aRecentOrder({ lines: [{ ...cut, cancelled: true }] })])).toEqual([]);
  const goods = aRecentLine({ staff_slot: 'goods' });
  const gone = { ...cut, staff: [], cancelled: true };
  // Neither goods without staff nor cancelled work asks for a name.
  expect(hasUnassigned(aRecentOrder({ lines: [goods, gone] }))).toBe(false);
  // A missing staff list counts as an empty one.
  expect(hasUnassigned(aRecentOrder({ lines: [{ ...cut, staff: undefined }] }))).toBe(true);
});

test('the same work done twice stays two lines, and so do goods that somebody earns by: each may be somebody else’s', () => {
  const phone = aRecentLine({ name: 'Redmi 13', staff_slot: 'goods', staff: [] });
  // The two lines differ only in `id`, so grouping by equal content alone would merge them.
  for (const line of [cut, phone]) expect(groupOrderLines([line, { ...line, id: 'other' }])).toHaveLength(2);
});
