import { fetchActiveTabs, fetchBillOfGuests, getCachedActiveTabs } from '../api/bills/tabsCache';
import type { ActiveTab } from '../api/bills/tabsView';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { getLists } from '../api/outbox/queue/lists';
import { writeRecords } from '../api/write/writeRecords';
import { isAway } from '../bills/awayBills';
import { tableBillsOf } from '../bills/billsByTable';
import { joinTab, resumeTab } from '../bills/resumeTab';
import { getCart } from '../cart/cartStore';
import { changeOrder } from '../cart/changeOrder';
import { catalogLoad } from '../catalog/catalogStore';
import { inTime } from '../platform/inTime';
import { saveLiveCart } from '../submit/liveCart';
import { swapTo } from '../submit/swapTo';
import { clearMejaHandBack, type MejaHandBack, peekMejaHandBack, takeMejaHandBack } from './handBack';
import { type KeptRound, mejaKeptRounds } from './keptRounds';
import { ordersSettled } from './rounds/guestRounds';
import { FRESH_TABS_WAIT_MS, keyedLines } from './rounds/placeRound';

const DAY_MS = 24 * 60 * 60_000;
/** So long the cashier waits for an order that is under way, and for the menu of a till that has just started. */
const READY_WAIT_MS = 10_000;

export interface TakenBack {
  record: MejaHandBack;
  /** Of orders that the kitchen never got: they are drafts in the cart now. */
  dishesInCart: number;
  /** They can't be ordered any more. */
  failed: readonly KeptRound[];
}

let isTaking = false;

/**
 * Opens the guests' table for whoever has taken the device back with a PIN. Null when there is none. Killed in between,
 * the till does it again at the next start, and finds by their ids the lines that it has put into the cart already.
 */
export async function takeBackFromGuests(outletId: string): Promise<TakenBack | null> {
  const record = peekMejaHandBack();
  if (!record?.pinShown || isTaking) return null;
  if (record.outletId !== outletId) {
    clearMejaHandBack();
    return null;
  }
  isTaking = true;
  try {
    await inTime(ordersSettled(), READY_WAIT_MS, () => undefined);
    const bills = await freshBills(outletId);
    const { table, billId, since = Date.now() - DAY_MS } = peekMejaHandBack() ?? record;
    const known = billId
      ? await billOfGuests(billId, bills)
      : tableBillsOf(bills, table.id).find((bill) => !isAway(bill));
    const store = mejaKeptRounds();
    const kept = store.forHandBack(outletId, table.id, since, Date.now(), known?.id);
    const rounds = kept.filter((round) => !isHandedOver(round, bills));
    for (const round of kept) if (!rounds.includes(round)) store.remove(round.cid);
    sitDown(outletId, table, known);
    if (rounds.length > 0) await catalogReady();
    const { placed, failed } = putIntoCart(rounds);
    saveLiveCart(outletId, getCart());
    for (const { cid } of placed) store.remove(cid);
    store.markShown(failed.map(({ cid }) => cid));
    const dishesInCart = placed.flatMap(({ lines }) => lines).reduce((sum, { qty }) => sum + qty, 0);
    return { record: takeMejaHandBack(outletId) ?? record, dishesInCart, failed };
  } finally {
    isTaking = false;
  }
}

const freshBills = (outletId: string): Promise<readonly ActiveTab[]> => {
  const known = () => getCachedActiveTabs(outletId) ?? [];
  return inTime(fetchActiveTabs(outletId), FRESH_TABS_WAIT_MS, known).catch(known);
};

/** They may have joined others meanwhile. Null when their bill is paid. */
async function billOfGuests(billId: string, bills: readonly ActiveTab[]): Promise<ActiveTab | null> {
  const id = resolveOrderId(billId);
  const open = bills.find((bill) => bill.id === id);
  return open ?? inTime(fetchBillOfGuests(id), FRESH_TABS_WAIT_MS, () => null).catch(() => null);
}

/** The program may have ended between the answer to an order and this device's note of it. */
function isHandedOver({ cid }: KeptRound, bills: readonly ActiveTab[]): boolean {
  const { queue, quarantine } = getLists();
  const writes = [...queue, ...quarantine, ...writeRecords().map(({ entry }) => entry)];
  return (
    writes.some(({ clientEventId }) => clientEventId === cid) ||
    bills.some(({ lines }) => lines.some(({ batch_id }) => batch_id === cid))
  );
}

function sitDown(outletId: string, table: MejaHandBack['table'], bill: ActiveTab | null | undefined): void {
  const { orderId, table: present } = getCart();
  const isHere = !orderId && present?.id === table.id;
  if (bill && isHere) joinTab(bill);
  else if (bill) resumeTab(bill);
  else if (!isHere) swapTo(outletId, { orderType: 'dinein', table });
}

/** So that it fits on any dish. */
const shortened = (note: string) => `${[...note].slice(0, 100).join('')} …`;

function putIntoCart(rounds: readonly KeptRound[]): { placed: KeptRound[]; failed: KeptRound[] } {
  const placed: KeptRound[] = [];
  const failed: KeptRound[] = [];
  for (const round of rounds) {
    const lines = keyedLines(round) ?? keyedLines({ ...round, note: shortened(round.note) }) ?? [];
    const keyed = lines.filter((line) => line !== null);
    if (keyed.length < round.lines.length) {
      failed.push(round);
      continue;
    }
    placed.push(round);
    changeOrder((cart) => {
      const there = new Set(cart.order.map(({ id }) => id));
      return { ...cart, order: [...cart.order, ...keyed.filter(({ id }) => !there.has(id))] };
    });
  }
  return { placed, failed };
}

function catalogReady(): Promise<void> {
  const isReady = () => catalogLoad.get().status === 'ok';
  let stop = () => {};
  const ready = new Promise<void>((done) => {
    const look = () => isReady() && done();
    stop = catalogLoad.subscribe(look);
    look();
  });
  return inTime(ready, READY_WAIT_MS, () => undefined).finally(() => stop());
}
