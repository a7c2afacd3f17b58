import { randomUUID } from 'node:crypto';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { NewOrder } from '@meradin/wire/bills/orders';
import type { TitipanBlock } from '@meradin/wire/titipan/titipanBlock';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import { bookCount } from '../stock/ledger.ts';
import { aLine, anOrder, openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import type { TestServer } from '../testing/startTestServer.ts';
import { titipanSettings } from '../titipan/titipanSettings.ts';

export const DAY_MS = 86_400_000;
export const event = () => ({ client_event_id: randomUUID() });
export const cash = (amount: number) => ({ payment: { method: 'cash', amount } });

/** A shop with an open shift that takes preorders, and two umbrellas at 45.000 on the shelf. */
export async function openShop(server: TestServer, settings: TitipanSettings = {}) {
  const shop = await server.business({ outlet: { vertical: 'retail', modules: ['pre_order'] } });
  const { db, outlet } = shop;
  db.insert(titipanSettings, { id: outlet.id, settings });
  const till = await openTill(shop, 'cashier', 300_000);
  const { id: item_id } = addItem(db, {
    name_localized: { 'id-ID': 'Payung Lipat' },
    kind: 'good',
    revenue_class: 'goods',
    is_sellable: true,
    is_inventory_tracked: true,
    unit_price_minor: 45_000,
  });
  const { id: item_variant_id } = db.insert(itemVariants, { item_id, unit_price_minor: 45_000 });
  bookCount(db, { outlet_id: outlet.id, item_variant_id, counted: 2, at: '2026-01-01T00:00:00.000Z' });
  const umbrellas = (quantity: number): BillLine =>
    aLine({ is_open_item: false, item_id, item_variant_id, unit_price_minor: 45_000, quantity });

  let seq = 6;
  const aPreorder = (block: Partial<TitipanBlock> = {}, more: Partial<NewOrder> = {}): NewOrder =>
    anOrder(outlet.id, {
      lines: [umbrellas(3)],
      vertical: 'retail',
      fulfillment_type: 'pickup',
      customer_name: 'Budi',
      titipan: {
        kind: 'preorder',
        device_id: till.deviceId,
        nota_prefix: 'PRE',
        nota_letter: 'A',
        nota_seq: ++seq,
        customer_name: 'Budi',
        customer_phone: '0812 0000 142',
        bags: 1,
        ready_at: new Date(Date.now() + 7 * DAY_MS).toISOString(),
        pay_timing: 'deposit',
        ...block,
      },
      ...more,
    });
  const order = async (block?: Partial<TitipanBlock>, more?: Partial<NewOrder>) =>
    (await till.post('/v1/orders', aPreorder(block, more))).body.titipan as TitipanRow;
  const board = async (): Promise<TitipanRow[]> =>
    (await till.get(`/v1/titipan?outlet_id=${outlet.id}&board=preorder`)).body.titipan;
  const row = async (id: string) => (await board()).find(({ order_id }) => order_id === id)!;
  const act = (id: string, action: string, body: object = {}, by: Client = till) =>
    by.post(`/v1/titipan/${id}/${action}`, { ...event(), ...body });
  const deposit = (id: string, amount: number) =>
    till.post(`/v1/orders/${id}/partial-pay`, { ...event(), method: 'cash', amount });
  const level = async (more = '') =>
    (await till.get(`/v1/inventory/levels?outlet_id=${outlet.id}${more}`)).body;
  return { ...shop, till, umbrellas, aPreorder, order, board, row, act, deposit, level };
}
