/*
 * Runs `executeCancel` with a mocked queue and looks at the slip it hands over for the kitchen.
 * The requests pile up in one array that both tests share.
 */
import { expect, test, vi } from 'vitest';
import type { SentLineCancelRequest } from '../../api/bills/tabsCancel';
import { emptyCart } from '../../cart/cart';
import type { CancelSlip } from '../../kitchen/cancelSlip';
import { projectKitchenLines } from '../../kitchen/projectKitchenLines';
import { executeCancel } from './executeCancel';

/**
 * Vitest moves `vi.mock` above the imports, so the array its factory uses has to be hoisted too.
 */
const { cancels } = vi.hoisted(() => ({ cancels: [] as SentLineCancelRequest[] }));
vi.mock('../../api/bills/tabsCancel', () => ({
  queueSentLineCancel: async (cancel: SentLineCancelRequest) => void cancels.push(cancel),
}));

test('of one package less, the cooks read the dishes, and how many they still make', async () => {
  const line = { id: 'p1', name: 'Paket Berdua', price: 45_000, qty: 2, serverLineId: 'p1' };
  const part = { id: 'm1', name: 'Mie', price: 0, qty: 4, serverLineId: 'm1', parentServerLineId: 'p1' };
  const cart = { ...emptyCart, orderId: 'o1', order: [line, part], baseline: 2 };
  await executeCancel(cart, { line, qty: 1, reason: 'Salah ketik' });
  const { lines } = cancels[0]!.slip as CancelSlip;
  // Four noodles belong to two packages: 4 × 1 / 2 = 2 go and 4 × (2 − 1) / 2 = 2 remain. The
  // package appears only as the parent's name.
  expect(projectKitchenLines(lines, null, 'ID')).toMatchObject([
    { name: 'Mie', qty: 2, remainingQty: 2, bundleParentName: 'Paket Berdua' },
  ]);
});

test('a fine that is taken off is no news for the kitchen', async () => {
  const line = { id: 'd', name: 'Denda: stik patah', price: 50_000, qty: 1, rentalFine: true };
  const cart = { ...emptyCart, orderId: 'o1', order: [line], baseline: 1 };
  await executeCancel(cart, { line, qty: 1, reason: 'Salah ketik' });
  // The last request, since the first test has left its own in the array.
  expect((cancels.at(-1)!.slip as CancelSlip).lines).toEqual([]);
});
