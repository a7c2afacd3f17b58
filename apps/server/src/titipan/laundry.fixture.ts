/*
 * Opens a laundry on a test server and hands back the calls that a test makes there, by default as
 * its cashier. Intakes are built from defaults and posted as orders, and the board and the shift
 * are read over the same routes that a till uses. All of it shares one till, one shift and one
 * counter for the nota number, so each intake carries on from the one before.
 */
import { randomUUID } from 'node:crypto';
import type { NewOrder } from '@meradin/wire/bills/orders';
import type { TitipanBlock } from '@meradin/wire/titipan/titipanBlock';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { outlets } from '../outlet/outlets.ts';
import { aLine, anOrder, openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import type { TestServer } from '../testing/startTestServer.ts';

export const event = () => ({ client_event_id: randomUUID() });
export const cash = (amount: number) => ({ payment: { method: 'cash', amount } });

export const wash = aLine({
  open_name: 'Cuci setrika 4,2 kg',
  unit_price_minor: 37_800,
  measured_grams: 4_200,
});
export const cover = aLine({ open_name: 'Bed cover', unit_price_minor: 35_000 });

/** A laundry with an open shift, which takes things in. */
export async function openLaundry(server: TestServer) {
  const shop = await server.business({ outlet: { vertical: 'service', modules: ['titipan', 'pre_order'] } });
  shop.db.update(outlets, shop.outlet.id, { rounding_strategy: 'nearest_100' });
  const till = await openTill(shop, 'cashier', 300_000);
  // Raised before it is used, so the first intake gets number 142.
  let seq = 141;

  // `block` replaces single fields of the titipan block. `more` comes last and replaces whole
  // fields of the order: `lines` given there drops both default lines. The name is read from
  // `block` too, so that order and block agree.
  const anIntake = (block: Partial<TitipanBlock> = {}, more: Partial<NewOrder> = {}): NewOrder =>
    anOrder(shop.outlet.id, {
      lines: [wash, cover],
      vertical: 'service',
      fulfillment_type: 'pickup',
      customer_name: block.customer_name ?? 'Bu Rina',
      titipan: {
        device_id: till.deviceId,
        nota_prefix: 'LDY',
        nota_letter: 'A',
        nota_seq: ++seq,
        customer_name: 'Bu Rina',
        customer_phone: '0812 0000 142',
        bags: 3,
        ready_at: new Date(Date.now() + 86_400_000).toISOString(),
        pay_timing: 'deposit',
        ...block,
      },
      ...more,
    });
  const takeIn = async (block?: Partial<TitipanBlock>, more?: Partial<NewOrder>) => {
    const { body } = await till.post('/v1/orders', anIntake(block, more));
    return body.titipan as TitipanRow;
  };
  const board = async (more = ''): Promise<TitipanRow[]> =>
    (await till.get(`/v1/titipan?outlet_id=${shop.outlet.id}${more}`)).body.titipan;
  const row = async (id: string) => (await board()).find(({ order_id }) => order_id === id)!;
  // The body is spread last, so a test that passes its own `client_event_id` can send the same
  // event twice.
  const act = (id: string, action: string, body: object = {}, by: Client = till) =>
    by.post(`/v1/titipan/${id}/${action}`, { ...event(), ...body });
  const deposit = (id: string, amount: number, by: Client = till) =>
    by.post(`/v1/orders/${id}/partial-pay`, { ...event(), method: 'cash', amount });
  /** A manager's word, as the till gets it for a PIN. */
  const agreed = async (capability?: string) => {
    // Each call adds another manager and asks for a new token, which comes back as headers for the
    // call that needs it.
    const manager = await shop.staff('manager');
    const { body } = await till.post('/v1/auth/manager-override', {
      user_id: manager.user.id,
      outlet_id: shop.outlet.id,
      pin: '1234',
      ...(capability && { capability }),
    });
    return { 'X-Manager-Override': `Bearer ${body.token}` };
  };
  const shift = async () => (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body;
  return { ...shop, till, anIntake, takeIn, board, row, act, deposit, agreed, shift };
}
