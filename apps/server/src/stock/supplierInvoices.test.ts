import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { auditEvents } from '../core/audit.ts';
import { openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { supplierInvoices } from './supplierInvoices.ts';
import { suppliers } from './suppliers.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('cash from the drawer pays a supplier’s bill, and nobody pays too much but by accident', async () => {
  const shop = await server.business();
  const { shiftId } = await openTill(shop);
  const { id: supplier_id } = shop.db.insert(suppliers, { name: 'Sumber Susu' });
  const about = { invoice_number: 'SS-1', total_minor: 500_000, due_date: '2026-03-05', supplier_id };
  const { id: supplier_invoice_id } = (
    await shop.owner.post('/v1/purchasing/invoices', { client_event_id: randomUUID(), ...about })
  ).body;
  const pay = async (amount: number, by: Client = shop.owner) => {
    const purpose = { kind: 'supplier_payment', supplier_invoice_id, supplier_id };
    const cash = { client_event_id: randomUUID(), type: 'pay_out', reason: 'Susu', actor_user_id: '' };
    await by.post(`/v1/shifts/${shiftId}/till-movements`, { ...cash, amount, purpose });
    const { status, paid_minor } = shop.db.get(supplierInvoices, supplier_invoice_id);
    return [status, paid_minor];
  };
  expect(await pay(200_000)).toEqual(['partial_paid', 200_000]);
  expect(await pay(300_001)).toEqual(['partial_paid', 200_000]);
  expect(await pay(300_001, shop.owner.outbox)).toEqual(['paid', 500_001]);
  expect(shop.db.first(auditEvents, { event_type: 'supplier_bill_overpaid' })?.details).toMatchObject({
    left: 300_000,
  });
  expect((await shop.owner.get('/v1/purchasing/invoices')).body.supplier_invoices).toEqual([]);
});
