import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { isOffered } from '@meradin/domain/catalog/offered';
import { isOpenAt, lastClosing } from '@meradin/domain/schedule/closing';
import { leftToOrder } from '@meradin/domain/stock/leftToOrder';
import { oversellAllowed } from '@meradin/domain/stock/oversellAllowed';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import {
  fetchActiveTabs,
  fetchBillOfGuests,
  findActiveTab,
  getCachedActiveTabs,
} from '../../api/bills/tabsCache';
import type { ActiveTab } from '../../api/bills/tabsView';
import { noteOwnRound } from '../../api/guests/guestRounds';
import { apiErrorCode } from '../../api/http/errors';
import { clockNow } from '../../api/http/serverClock';
import { currentStatus } from '../../api/online/onlineStatus';
import { whenSent } from '../../api/outbox/queue/whenSent';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { isRefusal } from '../../api/write/refusal';
import { subscribeTakenWrites } from '../../api/write/takenWrites';
import { isAway } from '../../bills/awayBills';
import { tableBillsOf } from '../../bills/billsByTable';
import { type HandedOver, kitchenRound } from '../../bills/kitchenRound';
import { type Cart, emptyCart } from '../../cart/cart';
import { outletPayMode } from '../../cart/payMode';
import { getCatalog } from '../../catalog/useCatalog';
import { langToLocale } from '../../i18n/lang';
import { currentLang, translate } from '../../i18n/translate';
import { lineStationResolver } from '../../kitchen/lineStationResolver';
import { guestStock } from '../../menuBook/guestStock';
import type {
  GuestLine,
  GuestRound,
  GuestRoundResult,
  RoundRefusal,
  RoundStand,
} from '../../menuBook/messages';
import type { CartLine } from '../../order/cartLine';
import { inTime } from '../../platform/inTime';
import { canPrintKitchenTickets, isKitchenConnected } from '../../printer/kitchenConnected';
import { changeRun, type TableRun, tableRun } from '../run';
import { guestCartLine } from './guestCartLine';
import { withRoundNote } from './roundNote';

/** Guests wait so long for what the server knows of their bill. Then the device's own word counts. */
export const FRESH_TABS_WAIT_MS = 3_000;

const refused = (code: RoundRefusal, itemIds?: readonly string[]): GuestRoundResult => ({
  ok: false,
  code,
  ...(itemIds && { itemIds: [...new Set(itemIds)] }),
});

/** Of which neither the server nor the device has said that it has them: they go again as they were. */
const unanswered = new Map<string, () => Promise<HandedOver>>();

/**
 * Puts an order of guests on their bill and into the kitchen. It never touches the cart, which is the staff's.
 * Rejects when nobody knows what became of it; then the same order has to come again.
 */
export async function placeRound(since: number, round: GuestRound): Promise<GuestRoundResult> {
  const run = tableRun.get();
  const outlet = getTillOutlet();
  if (run?.since !== since) return refused('table_busy');
  if (outlet?.id !== run.outletId || getCatalog().status !== 'ok') return refused('till_refused');
  // Forgotten at its table: whoever finds it at night orders nothing, as with the code that lies there.
  const now = new Date(clockNow());
  if (!isOpenAt(outlet, now) && since < lastClosing(outlet, now)) return refused('till_refused');
  const lines = cartLines(round, outlet);
  if (!Array.isArray(lines)) return lines;

  const bill = await billOf(run);
  // Whoever takes the device back finds the order among the kept ones.
  if (tableRun.get()?.since !== since) return refused('table_busy');
  try {
    const handedOver = await handOver(run, outlet, round.cid, lines, bill);
    changeRun(since, (now) => ({ ...now, billId: handedOver.orderId }));
    return { ok: true, lineIds: lines.map(({ id }) => id), stand: await standOf(outlet, handedOver) };
  } catch (error) {
    if (!isRefusal(error)) throw error;
    console.warn('table mode: an order of guests was refused', error);
    return refused('till_refused');
  }
}

/** What the guests may rely on: nobody waits at the table for food of which no cook knows. */
async function standOf(outlet: Outlet, { isQueued, clientEventId }: HandedOver): Promise<RoundStand> {
  const isPaidFirst = outletPayMode(outlet) === 'pay_first';
  if (!isPaidFirst && canPrintKitchenTickets()) return 'inKitchen';
  if (isQueued && !(await isTakenSoon(clientEventId))) return 'unsent';
  if (isPaidFirst) return 'unpaid';
  return isKitchenConnected(outlet) ? 'inKitchen' : 'withStaff';
}

/** A slow answer is nothing to tell the guests: most come a moment later. */
async function isTakenSoon(clientEventId: string): Promise<boolean> {
  if (currentStatus() === 'offline') return false;
  let stop = () => {};
  const isAnswered = new Promise<boolean>((resolve) => {
    stop = subscribeTakenWrites((write) => {
      if (write.clientEventId === clientEventId) resolve(true);
    });
  });
  const isTaken = Promise.race([isAnswered, whenSent(clientEventId)]);
  return inTime(isTaken, FRESH_TABS_WAIT_MS, () => false).finally(stop);
}

/**
 * The dishes as a cashier would have keyed them; null in the place of those that can't be ordered. Null instead of all
 * when the note is too long.
 */
export function keyedLines({ cid, lines, note = '' }: GuestRound): (CartLine | null)[] | null {
  const catalog = getCatalog();
  const lang = currentLang() ?? 'ID';
  const stationOf = lineStationResolver(catalog);
  const noted = withRoundNote(lines, note, translate('meja.round.noteLabel', lang), (line) =>
    stationOf(line.itemId, line.variantId),
  );
  const keyed = noted?.map((line, at) =>
    guestCartLine(catalog.itemsById.get(line.itemId), line, `${cid}:${at}`, langToLocale(lang)),
  );
  return keyed ?? null;
}

function cartLines(round: GuestRound, outlet: Outlet): CartLine[] | GuestRoundResult {
  const keyed = keyedLines(round);
  if (!keyed) return refused('note_too_long');
  const now = new Date(clockNow());
  const { itemsById } = getCatalog();
  const offer = { outletId: outlet.id, channels: ['dine_in'], utcOffsetMin: outlet.utc_offset_min } as const;
  const isSold = ({ itemId }: GuestLine) => {
    const item = itemsById.get(itemId);
    return item && isOffered(item, now, offer) && !isTempOutActive(item.temp_out_until, now);
  };
  const { lines } = round;
  const gone = [...lines.filter((line, at) => !keyed[at] || !isSold(line)), ...shortOf(lines, outlet)];
  const ids = gone.map(({ itemId }) => itemId);
  return ids.length > 0 ? refused('items_unavailable', ids) : keyed.filter((line) => line !== null);
}

/** Of which the stock has less than is ordered. */
function shortOf(lines: readonly GuestLine[], outlet: Outlet): GuestLine[] {
  if (oversellAllowed(outlet)) return [];
  const stock = guestStock(outlet.id);
  return lines.filter(({ itemId, variantId }) => {
    const same = lines.filter((line) => line.itemId === itemId && line.variantId === variantId);
    return same.reduce((sum, { qty }) => sum + qty, 0) > leftToOrder(stock.get(itemId), variantId);
  });
}

type Bill = Pick<ActiveTab, 'id'> & Partial<Pick<ActiveTab, 'order_number' | 'table_id' | 'table_code'>>;

/** Where the guests sit by now: their bill may have been moved. */
const tableOf = (bill: Bill | null, table: TableRun['table']): TableRun['table'] =>
  bill?.table_id && bill.table_code ? { id: bill.table_id, code: bill.table_code } : table;

/** The bill that the guests order on; null when they get a new one. */
async function billOf({ outletId, table, billId }: TableRun): Promise<Bill | null> {
  if (billId) return findActiveTab(billId) ?? (await followed(billId));
  const bills =
    getCachedActiveTabs(outletId) ??
    (await inTime(fetchActiveTabs(outletId), FRESH_TABS_WAIT_MS, () => []).catch(() => []));
  return tableBillsOf(bills, table.id).find((bill) => !isAway(bill)) ?? null;
}

/** It may have joined another one, or be paid. What nobody can tell counts as open: the queue sorts it out. */
const followed = (id: string): Promise<Bill | null> =>
  inTime<Bill | null>(fetchBillOfGuests(id), FRESH_TABS_WAIT_MS, () => ({ id })).catch(() => ({ id }));

async function handOver(
  run: TableRun,
  outlet: Outlet,
  cid: string,
  order: readonly CartLine[],
  bill: Bill | null,
): Promise<HandedOver> {
  const payFirst = outletPayMode(outlet) === 'pay_first';
  // Where no other till hears of them, this one rings.
  if (isKitchenConnected(outlet)) noteOwnRound(cid);
  const about = { orderId: bill?.id ?? null, orderNumber: bill?.order_number ?? null };
  const table = tableOf(bill, run.table);
  const isFirst = !bill && run.billId === null;
  const whose = (isFirst && run.begunFor) || (run.areOthers && { party: null });
  const cart: Cart = { ...emptyCart, ...about, ...whose, orderType: 'dinein', table, order };
  const send = unanswered.get(cid) ?? kitchenRound(cart, outlet, cid, { payFirst });
  unanswered.set(cid, send);
  try {
    const handedOver = await send();
    unanswered.delete(cid);
    return handedOver;
  } catch (error) {
    if (!isRefusal(error)) throw error;
    unanswered.delete(cid);
    const isClosed = ['order_not_open', 'order_already_closed'].includes(apiErrorCode(error) ?? '');
    if (!isClosed || !bill) throw error;
    // Somebody has paid it this very moment, or put it together with another.
    const next = await followed(bill.id);
    return handOver(run, outlet, cid, order, next?.id === bill.id ? null : next);
  }
}
