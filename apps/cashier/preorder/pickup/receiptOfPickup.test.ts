/*
 * Checks the combined receipt for two orders that leave while two others stay behind. It covers
 * joined numbers, the trimmed name, serials split per order, and a note for each order that stays.
 */
import { expect, test, vi } from 'vitest';
import { aDropOff } from '../../titipan/board/goods.fixture';
import { preordersOf } from '../board/preorder';
import { receiptOfPickup } from './receiptOfPickup';

test('whoever fetches for somebody else goes home with a paper that says it all', () => {
  // Only Date is faked, so other timers run as usual.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-01-08') });
  const order = (id: string, nota_number: string, name: string, status: 'received' | 'ready' = 'ready') => {
    const [first] = aDropOff().lines;
    const goods = { ...first!, name, measured_grams: null, bag_grams: undefined };
    return aDropOff({ order_id: id, nota_number, status, lines: [goods] });
  };
  const [bank, cable, umbrella, flask] = preordersOf(
    [
      order('1', 'PRE-C-0002', 'Power Bank'),
      order('2', 'PRE-C-0003', 'Kabel'),
      order('3', 'PRE-C-0004', 'Payung', 'received'),
      order('4', 'PRE-C-0005', 'Termos'),
    ],
    [],
    { now: '2026-01-08T03:20:00.000Z', offsetMin: 420 },
  );
  // The spaces around the name are there to be trimmed. The key 1 finds the order with id '1',
  // since object keys are strings.
  const leaving = { by: ' Rudi (adik) ', serials: { 1: 'PB-1, PB-2' } };
  // Stands in for the translations with the last half of the key and the bare values:
  // 'preorderPickup.dayTpl' with a day reads 'dayTpl Sab, 10 Jan'.
  const t = (key: string, params?: object) => [key.split('.')[1], ...Object.values(params ?? {})].join(' ');
  const receipt = receiptOfPickup(
    [bank!, cable!],
    undefined,
    { leaving, staying: [umbrella!, flask!] },
    { t, locale: 'id-ID' },
  );
  expect(receipt).toMatchObject({
    goods: { nota_number: 'PRE-C-0002, PRE-C-0003', picked_up_by: 'Rudi (adik)' },
    lines: [{ name: 'Power Bank', serial_nos: ['PB-1', 'PB-2'] }, { name: 'Kabel' }],
    notes: [
      'staying C-0004 Payung · dayTpl Sab, 10 Jan · later 22.800',
      'staying C-0005 Termos · isReady · later 22.800',
    ],
  });
});
