import { randomUUID } from 'node:crypto';
import type { PairedDevice } from '@meradin/wire/device/devices';
import type { AccountSession } from '@meradin/wire/session/auth';
import type { WorkplaceList } from '@meradin/wire/session/me';
import type { EntryOf } from '../api/outbox/queue/entry';
import { pretendBrowser } from './parts/pretendBrowser';
import { type LocalServer, startServer } from './parts/startServer';

const QUEUED = 10_000;

let server: LocalServer;
let till: Awaited<ReturnType<typeof openTill>>;

async function openTill() {
  server = await startServer();
  process.env.EXPO_PUBLIC_API_URL = server.url;
  await pretendBrowser();
  const [client, tokens, tenant, storage, lists, memos, engine] = await Promise.all([
    import('../api/http/client'),
    import('../api/http/tokens'),
    import('../api/storage/activeTenant'),
    import('../api/storage/fastStorage'),
    import('../api/outbox/queue/lists'),
    import('../api/outbox/ids/memos'),
    import('../api/outbox/drain'),
  ]);
  await storage.hydrateFastStorage();
  const post = <T>(path: string, body: object) => client.apiSend<T>('POST', path, body);

  tokens.setSessionToken('none yet');
  const { token, user } = await post<AccountSession>('/v1/auth/login', server.owner);
  tokens.setSessionToken(token);
  const { workplaces } = await client.apiFetch<WorkplaceList>('/v1/me/workplaces');
  const { tenant_id: tenantId, outlets } = workplaces[0]!;
  tenant.setActiveTenant(tenantId);
  const outlet_id = outlets[0]!.id;
  const { device_id } = await post<PairedDevice>('/v1/devices/pair-self', { outlet_id });
  await post('/v1/shifts', {
    client_event_id: randomUUID(),
    outlet_id,
    device_id,
    cashier_user_id: user.user_id,
    opening_float: 0,
  });
  return { ...lists, ...memos, ...engine, tenantId, outletId: outlet_id };
}

function saleAt(number: number): EntryOf<'sale'> {
  const clientEventId = randomUUID();
  const lines = Array.from({ length: 8 }, (_, index) => ({
    item_id: '',
    is_open_item: true,
    open_name: `Es kopi susu gula aren ${index}`,
    quantity: 2,
    unit_price_minor: 18_000,
    line_subtotal: 36_000,
    line_total: 36_000,
    modifiers: ['Less sugar'],
  }));
  const total = 8 * 36_000;
  return {
    kind: 'sale',
    clientEventId,
    tenantId: till.tenantId,
    enqueuedAt: new Date().toISOString(),
    queueSeq: number,
    body: {
      client_event_id: clientEventId,
      outlet_id: till.outletId,
      vertical: 'fnb',
      lines,
      subtotal: total,
      tax_total: 0,
      discount_total: 0,
      service_charge_total: 0,
      tip_amount: 0,
      rounding_adjustment: 0,
      grand_total: total,
      payment: { method: 'cash', amount: total },
    },
  };
}

/** A shop comes back after days without a connection. */
async function setup() {
  till ??= await openTill();
  const queue = Array.from({ length: QUEUED }, (_, index) => saleAt(index));
  till.editLists(() => ({ queue }));
  void till.drain();
}

async function teardown() {
  await server.stop();
}

const nextSales = (count: number) =>
  new Promise<void>((resolve) => {
    let left = count;
    const end = till.subscribeAcked(() => {
      left -= 1;
      if (left > 0) return;
      end();
      resolve();
    });
  });

/** The longest time for which the till could not have answered a tap. */
async function longestPause(): Promise<number> {
  let longest = 0;
  let last = performance.now();
  const watch = setInterval(() => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  });
  await nextSales(900);
  clearInterval(watch);
  return longest;
}

export const benches = [
  { name: 'drain: 200 sales out of 10,000', limitMs: 1_000, setup, run: () => nextSales(200) },
  { name: 'drain: longest pause for the till', limitMs: 50, setup, run: longestPause, teardown },
];
