/*
 * Takes one write-off through the store and a started till server: opened, sent without an answer,
 * sent again, then undone. The steps build on each other, since the store and the stock keep their
 * state from one to the next.
 */
import { expect, test, vi } from 'vitest';
import { addItem, itemVariants } from '../../../server/src/catalog/itemRows';
import { addToBatch } from '../../../server/src/stock/batches';
import { bookCount, levelOf } from '../../../server/src/stock/ledger';
import { setSessionToken } from '../../api/http/tokens';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { fetchExpiryReport } from '../../api/stock/stockBatches';
import { undoWaste } from '../../api/stock/stockMovements';
import { setActiveTenant } from '../../api/storage/activeTenant';
import { startTillServer } from '../../testing/startTillServer';
import { closeWriteOff, openWriteOff, sendWriteOff, typeWriteOff, writeOff } from './writeOff';

const server = await startTillServer();

test('what may have been thrown away stays open as it was sent, is booked once, and undone where it was a slip', async () => {
  const shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  const cheese = {
    name_localized: { 'id-ID': 'Keju' },
    kind: 'good',
    unit_price_minor: 0,
    is_sellable: true,
  };
  const { id: item_id } = addItem(shop.db, { ...cheese, is_inventory_tracked: true, tracks_batches: true });
  const { id: item_variant_id } = shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  const shelf = { outlet_id: shop.outlet.id, item_variant_id };
  const received_at = new Date().toISOString();
  // The shelf holds 7 and the batch 3 of them, so the expected levels are 4 after the waste and 7
  // after the undo.
  bookCount(shop.db, { ...shelf, counted: 7, at: received_at });
  const batch = { batch_code: 'K-1', expiry_date: received_at.slice(0, 10), unit_cost_micros: null };
  addToBatch(shop.db, shelf, { ...batch, received_at }, 3);

  const { rows } = await fetchExpiryReport(shop.outlet.id);
  openWriteOff(rows[0]!, { label: '', factor: 1, pack: false, decimal: false }, '3');
  // The failure lasts for several requests, so the first sending surely ends without an answer and
  // the store marks it as unsure.
  server.fail('/v1/inventory/batches/write-off', { dropAnswer: true }, { times: 9 });
  await expect(sendWriteOff(shop.outlet.id, 3)).rejects.toThrow();
  // Neither call may have an effect now: the text must stay '3', because that is what may have
  // been booked.
  typeWriteOff('2');
  closeWriteOff();
  expect(writeOff.get()).toMatchObject({ text: '3', isUnsure: true });
  // Tries again until an answer gets through. Each try uses the event id kept in the store, by
  // which the server can tell that it is the same waste.
  const wasteId = await vi.waitFor(() => sendWriteOff(shop.outlet.id, 3));
  // Booked twice, the level would be 1 instead of 4. The answer has also emptied the store.
  expect([levelOf(shop.db, shelf)?.quantity, writeOff.get()]).toEqual(['4', null]);
  // It was the wrong batch.
  await undoWaste(shop.outlet.id, wasteId!);
  expect(levelOf(shop.db, shelf)?.quantity).toBe('7');
});
