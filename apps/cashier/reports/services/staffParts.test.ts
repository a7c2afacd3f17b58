/*
 * Checks how staffPartsOf splits a sold line, by the role and the credited amount of each part.
 * The order counts too: parts come in the order in which the people are named.
 */
import type { StaffLine } from '@meradin/wire/service/staffSums';
import { expect, test } from 'vitest';
import { staffPartsOf } from './staffParts';

const person = (staff_id: string, kind: 'utama' | 'asisten' = 'utama') => ({
  staff_id,
  name: staff_id,
  kind,
});
/**
 * Each line is worth 50000, so two who share it must come out with 50000 each, not 25000.
 */
const sold = (kind: StaffLine['kind'], ...people: StaffLine['people']): StaffLine => ({
  order_id: 'o',
  order_item_id: 'l',
  order_number: '0001',
  closed_at: '2026-11-30T03:00:00Z',
  name: 'Potong',
  kind,
  qty: 1,
  amount: 50_000,
  people,
});

// A line with nobody still gives one part; its null role reads as the word null in the expected
// text.
test.each([
  [
    'one who did it, and a helper',
    sold('service', person('a'), person('b', 'asisten')),
    ['utama 50000', 'asisten 0'],
  ],
  ['two who shared it', sold('service', person('a'), person('b')), ['berdua 50000', 'berdua 50000']],
  ['a tip for a helper', sold('tip', person('b', 'asisten')), ['tip 50000']],
  ['goods', sold('goods', person('a')), ['produk 50000']],
  ['nobody', sold('service'), ['null 50000']],
])('%s', (_, line, parts) => {
  expect(staffPartsOf([line]).map(({ role, credited }) => `${role} ${credited}`)).toEqual(parts);
});
