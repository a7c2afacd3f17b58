import { randomUUID } from 'node:crypto';
import type { TestServer } from '@meradin/server/testing';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { NewSale } from '@meradin/wire/bills/sales';
import { vi } from 'vitest';
import { orderItems, orders } from '../../../server/src/bills/rows';
import { shifts } from '../../../server/src/shift/shiftRows';
// Loaded with the file, so that the first test doesn't spend its time on it.
import './drain';
import { startOutbox } from './outbox.fixture';
import type { EntryOf } from './queue/entry';

/** A business with an open shift, and a till that can be switched off and on. */
export async function openShop(server: TestServer) {
  vi.stubEnv('EXPO_PUBLIC_API_URL', server.url);
  const { tenantId, db, outlet, staff, device } = await server.business();
  const cashier = await staff('cashier');
  const { deviceId, token: deviceToken = '' } = device();
  const openShift = () =>
    db.insert(shifts, {
      outlet_id: outlet.id,
      device_id: deviceId,
      cashier_user_id: cashier.user.id,
      opening_float: 0,
      opened_at: new Date(Date.now() - 7_200_000).toISOString(),
      cash_count_skipped: false,
      is_end_of_day: false,
    });
  openShift();

  const line = (name = 'Kopi'): BillLine => ({
    item_id: '',
    is_open_item: true,
    open_name: name,
    quantity: 1,
    unit_price_minor: 10_000,
    line_subtotal: 10_000,
    line_total: 10_000,
  });
  const paid = (lines: number) => ({
    subtotal: lines * 10_000,
    tax_total: 0,
    discount_total: 0,
    service_charge_total: 0,
    tip_amount: 0,
    rounding_adjustment: 0,
    grand_total: lines * 10_000,
    payment: { method: 'cash', amount: lines * 10_000 },
    cashier_user_id: cashier.user.id,
  });
  let sequence = 0;
  let clock = Date.now() - 3_600_000;
  /** What every write has. Each happens a second after the one before. */
  const written = () => {
    clock += 1_000;
    const time = new Date(clock).toISOString();
    return { clientEventId: randomUUID(), enqueuedAt: time, clientCreatedAt: time };
  };

  return {
    tenantId,
    outletId: outlet.id,
    staff,
    cashierId: cashier.user.id,
    deviceId,
    deviceToken,
    device,
    openShift,
    db,
    written,
    aSale(more: Partial<EntryOf<'sale'>['body']> = {}): EntryOf<'sale'> {
      const entry = written();
      sequence += 1;
      const body: NewSale = {
        client_event_id: entry.clientEventId,
        client_created_at: entry.clientCreatedAt,
        outlet_id: outlet.id,
        vertical: 'fnb',
        lines: [line()],
        ...paid(1),
        device_id: deviceId,
        device_seq: sequence,
        ...more,
      };
      return { kind: 'sale', ...entry, body };
    },
    aBill(): EntryOf<'openTab'> {
      const entry = written();
      const body = {
        client_event_id: entry.clientEventId,
        client_created_at: entry.clientCreatedAt,
        outlet_id: outlet.id,
        lines: [line('round 0')],
      };
      return {
        kind: 'openTab',
        ...entry,
        localOrderId: `tab-local-${entry.clientEventId}`,
        localOrderNumber: 'L1',
        body,
      };
    },
    aRound: (localOrderId: string, round: number): EntryOf<'addLines'> => ({
      kind: 'addLines',
      ...written(),
      localOrderId,
      lines: [line(`round ${round}`)],
    }),
    aClose(localOrderId: string, lines: number): EntryOf<'closeAndPay'> {
      const entry = written();
      const body = { client_event_id: entry.clientEventId, ...paid(lines) };
      return { kind: 'closeAndPay', ...entry, localOrderId, body };
    },
    /** What the server has, in the order in which it came. */
    bills: () => db.list(orders, {}, { order: 'sequence' }),
    linesOf: (order_id: string) => db.list(orderItems, { order_id }).map(({ open_name }) => open_name),

    /** Switches the till on. What the last one held in memory is gone. */
    async startTill(power?: Parameters<typeof startOutbox>[0]) {
      const outbox = await startOutbox(power);
      const [client, tokens, device, sequence, online, engine, memos, customers] = await Promise.all([
        import('../http/client'),
        import('../http/tokens'),
        import('../http/pairedDevice'),
        import('../device/saleSequence'),
        import('../online/onlineStatus'),
        import('./drain'),
        import('./ids/memos'),
        import('./ids/customerIds'),
      ]);
      outbox.setActiveTenant(tenantId);
      tokens.setToken(cashier.token);
      device.setPairedDeviceId(deviceId);
      return {
        ...outbox,
        ...client,
        ...tokens,
        ...device,
        ...sequence,
        ...online,
        ...engine,
        ...memos,
        ...customers,
      };
    },
  };
}

export type Shop = Awaited<ReturnType<typeof openShop>>;
export type Till = Awaited<ReturnType<Shop['startTill']>>;
