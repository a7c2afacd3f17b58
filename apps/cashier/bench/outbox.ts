import { aSaleBody } from '../api/outbox/bodies.fixture';
import type { EntryOf } from '../api/outbox/queue/entry';
import { pretendBrowser } from './parts/pretendBrowser';

let made = 0;
const aSale = (): EntryOf<'sale'> => {
  const clientEventId = `00000000-0000-4000-8000-${String(++made).padStart(12, '0')}`;
  const lines = Array.from({ length: 8 }, (_, index) => ({
    item_id: `7c9e6679-7425-40de-944b-e07fc1f9${1000 + index}`,
    kitchen_name: `Es kopi susu gula aren ${index}`,
    quantity: 2,
    unit_price_minor: 18_000 + index,
    line_subtotal: 36_000 + 2 * index,
    line_total: 36_000 + 2 * index,
    modifiers: ['Less sugar'],
  }));
  return {
    kind: 'sale',
    clientEventId,
    enqueuedAt: new Date().toISOString(),
    tenantId: 'tenant-1',
    body: aSaleBody(clientEventId, { device_id: 'device-1', device_seq: made, lines }),
  };
};

async function startOutbox() {
  await pretendBrowser();
  const [storage, lists, queue, stored] = await Promise.all([
    import('../api/storage/fastStorage'),
    import('../api/outbox/queue/lists'),
    import('../api/outbox/queue/queue'),
    import('../api/outbox/queue/storedEntries'),
  ]);
  await storage.hydrateFastStorage();
  return { ...storage, ...lists, ...queue, ...stored };
}

let outbox: Awaited<ReturnType<typeof startOutbox>>;
const withQueueOf = (length: number) => async () => {
  outbox ??= await startOutbox();
  outbox.editLists(() => ({ queue: Array.from({ length }, aSale) }));
  await outbox.flush();
};

async function timed(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

/** From the call until the sale is where the next start finds it. */
async function addSale() {
  const sale = aSale();
  const time = await timed(() => outbox.enqueue(sale));
  await outbox.cancelEntry(sale.clientEventId);
  return time;
}

/** The server has answered after all, when the till had queued the sale already. */
async function takeBackSale() {
  const sale = aSale();
  await outbox.enqueue(sale);
  const stitchPlaceholder = { from: `sale-local-${sale.clientEventId}`, to: 'order-1' };
  return timed(() => outbox.cancelEntry(sale.clientEventId, { stitchPlaceholder }));
}

export const benches: {
  name: string;
  setup: () => Promise<void>;
  run: () => unknown;
  limitMs: number;
}[] = [
  { name: 'outbox: a sale on top of 2,000', setup: withQueueOf(2_000), run: addSale, limitMs: 16 },
  { name: 'outbox: a sale on top of 10,000', setup: withQueueOf(10_000), run: addSale, limitMs: 40 },
  {
    name: 'outbox: a sale taken back out of 10,000',
    setup: withQueueOf(10_000),
    run: takeBackSale,
    limitMs: 40,
  },
  {
    name: 'outbox: 10,000 sales read at the start',
    setup: withQueueOf(10_000),
    run: () => outbox.createStoredEntries(outbox.queueList).load(),
    limitMs: 300,
  },
];
