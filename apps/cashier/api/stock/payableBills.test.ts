/*
 * Checks the list of unpaid supplier bills against a real till server: first what is fetched and
 * in which order, then what is left of it when the server fails in two different ways. The steps
 * build on each other, since the failures are answered from what the first fetch stored on the
 * device.
 */
import { expect, test } from 'vitest';
import { supplierInvoices } from '../../../server/src/stock/supplierInvoices';
import { suppliers } from '../../../server/src/stock/suppliers';
import { startTillServer } from '../../testing/startTillServer';
import { setSessionToken } from '../http/tokens';
import { recordFetchOutcome } from '../online/onlineStatus';
import { setActiveTenant } from '../storage/activeTenant';
import { fetchPayableBills, peekPayableBills } from './payableBills';

const server = await startTillServer();

test('a till knows what suppliers are owed, also without a connection, but not without the right', async () => {
  const shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  const { id: supplier_id } = shop.db.insert(suppliers, { name: 'Sumber Susu' });
  const bill = (invoice_number: string, due_date: string, paid_minor: number, cancelled_minor = 0) =>
    shop.db.insert(supplierInvoices, {
      outlet_id: shop.outlet.id,
      supplier_id,
      invoice_number,
      due_date,
      paid_minor,
      cancelled_minor,
      total_minor: 500,
      status: paid_minor === 500 ? 'paid' : paid_minor ? 'partial_paid' : 'open',
    });
  // Entered out of order, so that the sorting shows. D is paid in full and drops out; A and B fall
  // due on the same day, so their numbers decide.
  bill('C', '2026-03-09', 0);
  bill('B', '2026-03-05', 200);
  // Some of the goods went back.
  bill('A', '2026-03-05', 0, 120);
  bill('D', '2026-03-01', 500);
  const owed = (await fetchPayableBills()).map(({ number, leftMinor }) => [number, leftMinor]);
  expect(owed).toEqual([
    ['A', 380],
    ['B', 300],
    ['C', 500],
  ]);
  // A 503 says nothing about the right to see the bills, so the three stored ones come back.
  server.fail('/v1/purchasing/invoices', { status: 503 }, { times: 1 });
  expect(await fetchPayableBills()).toHaveLength(3);
  // A 403 wipes the store. The fetch is awaited before the peek beside it runs, so null shows that
  // nothing stayed behind.
  server.fail('/v1/purchasing/invoices', { status: 403 });
  expect([await fetchPayableBills(), peekPayableBills()]).toEqual([[], null]);
});
