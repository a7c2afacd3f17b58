import { sameUnitSize } from '@meradin/domain/costing/units';
import { localDate } from '@meradin/domain/schedule/localDate';
import { dualStatus } from '@meradin/domain/stock/dualUnit';
import { expiryToIso } from '@meradin/domain/stock/expiryToIso';
import { isDiscount } from '@meradin/domain/stock/isDiscount';
import { lineFactor, poLineEntryPrice, poLineNoPrice } from '@meradin/domain/stock/purchaseOrders';
import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import { lackOfSizes } from '@meradin/domain/stock/stockStatus';
import { entryUnit, type PadUnit, padBaseQuantity, priceInUnit } from '@meradin/domain/stock/stockUnits';
import type { GoodsPayment } from '@meradin/wire/stock/inventory';
import type { PurchaseOrder, PurchaseOrderLine } from '@meradin/wire/stock/purchasing';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { RECEIPTS_PREFIX } from '../../api/storage/keys';
import { newClientEventId } from '../../api/write/clientEventId';
import { maskExpiry } from '../../kit/pad/maskExpiry';
import { padMoney, padTextOf } from '../../kit/pad/padValue';
import { createKeptStore } from '../keptStore';
import { daysUntil, outletToday } from '../outletDay';
import { boughtIn, lastPriceIn } from '../receivedLine';
import { isIn, nameOfSize, owedTo, type StockRow, type StockSize, sizeName } from '../stockRows';
import { hasBegun, type OnItsWay, onItsWay, owedOf } from './onItsWay';
import { bothOf, noneCame, type PiecesCame, weightOf } from './piecesCame';

/** What came of one size. */
export interface ReceiveLine {
  /** Of the order's line, else of the size. */
  key: string;
  variantId: string;
  name: string;
  units: readonly PadUnit[];
  unit: PadUnit;
  /** In which the stock is kept; missing for pieces. */
  baseUnit: string | undefined;
  tracksBatches: boolean;
  text: string;
  /** Proposed or scanned: the next key starts anew. */
  isFresh?: boolean;
  /** Of one in that unit, as it stands on the invoice; of an order, only where that is another one than agreed. */
  price: string;
  /** What one cost the last time; the next key starts anew. */
  lastMicros?: number | undefined;
  isLastPrice?: boolean;
  isFree?: boolean;
  batch: string;
  /** The digits of "31/12/2026". */
  expiry: string;
  /** One for each piece of goods that have numbers; missing for others. */
  serials?: readonly string[];
  /** Of what is weighed and counted in pieces, too; then `text` is the weight. */
  both?: PiecesCame;
  owed?: OwedLine;
  /** Of goods that leave: how many there are. */
  most?: number;
  /** It is asked for and hasn't come. */
  isAsked?: true;
  /** It stands on the list because little is left, and nobody has said anything about it. */
  isProposed?: boolean;
  /** It was ordered when somebody still counted it. */
  isUncounted?: true;
  /** What stood here before the order changed. */
  was?: string;
  /** More was typed than there is or was ordered. */
  isCapped?: true | undefined;
}

export interface OwedLine {
  /** What is still to come, in the unit that the stock is kept in. */
  quantity: number;
  /** How many of those are in the unit of the order. */
  factor: number;
  /** For one in that unit; missing where it is hidden, 0 where none was agreed. */
  price: number | undefined;
  /** What all that was ordered costs, and how much that is: the price of one is rounded. */
  agreed?: [total: number, quantity: number];
}

/** How the goods are paid; neither where nobody says it here. */
export interface DeliveryPayment {
  from: GoodsPayment['from'];
  /** Where the bill has another sum than its goods. */
  total?: string;
  /** By when. */
  due?: string;
}

/** A delivery that somebody is taking. */
export interface Delivery {
  /** Kept until the server answers, so that it can be sent again. */
  eventId: string;
  order?: PurchaseOrder;
  /** Of goods that came without it: the order that somebody has said they were, or null for none. */
  cameOf?: string | null | undefined;
  /** The outlet that the goods go to. */
  to?: string;
  /** For whoever receives them there. */
  note?: string;
  /** By when a supplier should bring what is asked for. */
  expected?: string | undefined;
  /** Sizes that somebody has taken off the list of what to ask for: they stay off it until that was sent. */
  unwanted?: readonly string[];
  payment?: DeliveryPayment | undefined;
  /** Where it isn't paid here: the outlet that pays, or "other". */
  paidBy?: string | undefined;
  lines: readonly ReceiveLine[];
  /** Whose figures are typed. */
  current: string | null;
  /** It was sent and nobody knows whether it arrived: another figure now could book it twice. */
  isUnsure?: true;
  /** It is on its way. Should the program end now, nobody will know whether it arrived. */
  isSent?: true | undefined;
}

/** The keys of what comes without an order, of what goes to another outlet, and of what a supplier is asked for. */
export const NO_ORDER = '';
export const TRANSFER = 'transfer';
export const ORDER = 'order';

export const wayOf = (chosen: string): 'receive' | 'transfer' | 'order' =>
  chosen === TRANSFER || chosen === ORDER ? chosen : 'receive';

interface Deliveries {
  chosen: string;
  all: ReadonlyMap<string, Delivery>;
}

const NONE: Deliveries = { chosen: NO_ORDER, all: new Map() };
const EMPTY: Delivery = { eventId: '', lines: [], current: null };

/** Above the view: a guest can be served while goods are being counted. */
export const deliveries = createKeptStore<Deliveries>(RECEIPTS_PREFIX, NONE, {
  write: ({ chosen, all }) => (all.size > 0 ? { chosen, all: [...all] } : null),
  read: ({ chosen, all }: { chosen: string; all: [string, Delivery][] }) => ({
    chosen,
    all: new Map(
      all.map(([key, { isSent, ...delivery }]) => [key, { ...delivery, ...(isSent && { isUnsure: true }) }]),
    ),
  }),
});

export const chosenDelivery = ({ chosen, all }: Deliveries): Delivery => all.get(chosen) ?? EMPTY;

type Change = (delivery: Delivery) => Partial<Delivery>;

/** Also of what was sent: which line is open, and what became of it. */
function keep(change: Change, key = deliveries.get().chosen): void {
  deliveries.set(({ chosen, all }) => {
    const before = all.get(key) ?? { ...EMPTY, eventId: newClientEventId() };
    return { chosen, all: new Map(all).set(key, { ...before, ...change(before) }) };
  });
}

/** What was sent stays as it was until the answer is here, or the next try has got one. */
export const isFixed = ({ isUnsure, isSent }: Delivery): boolean => Boolean(isUnsure || isSent);

function changeDelivery(change: Change, key = deliveries.get().chosen): void {
  if (!isFixed(deliveries.get().all.get(key) ?? EMPTY)) keep(change, key);
}

export const chooseDelivery = (key: string): void => deliveries.set(({ all }) => ({ chosen: key, all }));

/** Lines that nothing was typed for go when somebody turns to the next one; those of an order stay. */
const withoutIdle = (lines: readonly ReceiveLine[], but: string | null) =>
  lines.filter((line) => line.key === but || line.owed || hasCome(line));

/** What was proposed and is set to nothing isn't wanted. */
const unwantedBeside = ({ lines, unwanted }: Delivery, left: readonly ReceiveLine[]) => {
  const gone = lines.filter((line) => line.isProposed !== undefined && !left.includes(line));
  return gone.length > 0 && { unwanted: [...(unwanted ?? []), ...gone.map(({ variantId }) => variantId)] };
};

export const openLine = (key: string | null): void =>
  keep((delivery) => {
    const lines = isFixed(delivery) ? delivery.lines : withoutIdle(delivery.lines, key);
    return { current: key, lines, ...unwantedBeside(delivery, lines) };
  });

export type LineChange = Partial<
  Pick<
    ReceiveLine,
    'text' | 'unit' | 'price' | 'isFree' | 'isLastPrice' | 'batch' | 'expiry' | 'serials' | 'both' | 'isFresh'
  >
>;

export const changeLine = (key: string, change: LineChange): void =>
  changeDelivery(({ lines }) => ({
    lines: lines.map((line) => (line.key === key ? changed(line, change) : line)),
  }));

function changed(line: ReceiveLine, change: LineChange): ReceiveLine {
  const isByUnit = !line.both || line.both.basis === 'unit';
  const price = !change.unit
    ? line.price
    : line.isLastPrice
      ? lastPriceIn(line.lastMicros, change.unit)
      : isByUnit
        ? priceInUnit(line.price, line.unit, change.unit)
        : line.price;
  const isLastPrice = line.isLastPrice === true && change.price === undefined;
  const said = line.isProposed && { isProposed: false };
  const next = { ...line, price, isLastPrice, isFresh: false, isCapped: undefined, ...said, ...change };
  const { owed, unit } = next;
  // More than was ordered is no part of the order, and nobody sends what isn't there.
  const most = owed?.quantity ?? next.most;
  if (most === undefined || receivedOf(next) <= most) return next;
  const inUnit = most / unit.factor;
  return { ...next, isCapped: true, text: padTextOf(unit.decimal ? inUnit : Math.floor(inUnit)) };
}

/** Of goods without an agreed price. */
const lastPrice = (lastMicros: number | undefined, unit: PadUnit) => ({
  price: lastPriceIn(lastMicros, unit),
  ...(lastMicros && { lastMicros, isLastPrice: true }),
});

export const removeLine = (key: string): void =>
  changeDelivery((delivery) => {
    const asked = delivery.lines.find((line) => line.key === key && line.isAsked);
    return {
      lines: delivery.lines.filter((line) => line.key !== key),
      current: null,
      ...(asked && { unwanted: [...(delivery.unwanted ?? []), asked.variantId] }),
    };
  });

function blankLine(row: StockRow, size: StockSize, unit = boughtIn(row)): ReceiveLine {
  return {
    key: size.variantId,
    variantId: size.variantId,
    name: sizeName(row, size),
    units: row.units,
    unit,
    baseUnit: row.unit,
    tracksBatches: false,
    text: '',
    ...lastPrice(size.costMicros, unit),
    batch: '',
    expiry: '',
  };
}

/**
 * Packs that somebody has just entered for the goods can be chosen at once, also on a line that was begun before, and what
 * was sold meanwhile can't be sent to another outlet any more.
 */
export function followGoods(rows: readonly StockRow[]): void {
  const { all } = deliveries.get();
  for (const [of, delivery] of all) {
    const lines = delivery.lines.map((line) => asStocked(rows, line));
    const isNews = lines.some((line, at) => line !== delivery.lines[at]);
    if (isNews) changeDelivery(() => ({ lines }), of);
  }
}

function asStocked(rows: readonly StockRow[], line: ReceiveLine): ReceiveLine {
  // An order's line knows its own packs.
  if (line.owed) return line;
  for (const row of rows) {
    const size = row.sizes.find(({ variantId }) => variantId === line.variantId);
    if (size) return withMost(withUnitsOf(row, line), Math.max(0, size.quantity));
  }
  return line;
}

function withUnitsOf(row: StockRow, line: ReceiveLine): ReceiveLine {
  // What was typed in packs that are gone stays in them.
  const unit = row.units.find(
    ({ label, factor }) => label === line.unit.label && factor === line.unit.factor,
  );
  if (!unit || JSON.stringify(row.units) === JSON.stringify(line.units)) return line;
  return { ...line, units: row.units, unit };
}

const withMost = (line: ReceiveLine, most: number): ReceiveLine =>
  line.most === undefined || line.most === most
    ? line
    : changed({ ...line, most }, { isFresh: line.isFresh === true });

/**
 * Somebody opens the list of what to order anew: who has only looked at a proposed line has said nothing about it, and on a
 * day that is over nobody brings anything.
 */
export function openProposals(today: string): void {
  const before = deliveries.get().all.get(ORDER);
  if (!before) return;
  const isOnlySeen = before.lines.some(({ key, isProposed }) => isProposed && key === before.current);
  const isOver = before.expected !== undefined && before.expected < today;
  changeDelivery(
    () => ({ ...(isOnlySeen && { current: null }), ...(isOver && { expected: undefined }) }),
    ORDER,
  );
}

/**
 * Puts all that the stock calls short on the list of what to order: as much as brings it to twice its minimum, in whole packs,
 * beside what customers wait for. What was asked for already comes by itself. What somebody has said stays as it is, and so
 * does the order of the lines.
 */
export function proposeMissing(rows: readonly StockRow[], orders: readonly PurchaseOrder[]): void {
  const before = deliveries.get().all.get(ORDER) ?? EMPTY;
  if (rows.length === 0) return;
  const coming = onItsWay(orders.filter(isAwaited));
  const missing = new Map(
    rows.flatMap((row) => {
      const lacks = lacksOf(row, coming);
      return row.sizes.flatMap((size, at): [string, ReceiveLine][] =>
        lacks[at]! > 0 ? [[size.variantId, proposedLine(row, size, lacks[at]!)]] : [],
      );
    }),
  );
  const kept = before.lines.flatMap((line) => {
    const isTheirs = !line.isProposed || line.key === before.current;
    return isTheirs ? line : (missing.get(line.variantId) ?? []);
  });
  for (const id of [...(before.unwanted ?? []), ...before.lines.map(({ variantId }) => variantId)])
    missing.delete(id);
  const lines = [...kept, ...missing.values()];
  if (lines.length + before.lines.length > 0) changeDelivery(() => ({ lines }), ORDER);
}

/** So many days after a part of an order has come, nobody brings the rest any more. */
const REST_COMES_WITHIN = 6;

/** What nobody has brought anything of still comes, however late. */
function isAwaited(order: PurchaseOrder): boolean {
  const { outlet_id, created_at, updated_at = created_at } = order;
  const cameOn = localDate(Date.parse(updated_at), outletUtcOffsetMin(outlet_id));
  return !hasBegun(order) || daysUntil(cameOn, outletToday(outlet_id)) > -REST_COMES_WITHIN;
}

/** Of each size, once what is on its way has come and customers have what they wait for. */
function lacksOf(row: StockRow, coming: ReadonlyMap<string, OnItsWay>): number[] {
  const comingOf = ({ variantId }: StockSize) => coming.get(variantId)?.quantity ?? 0;
  const isAskedFor = isIn(row, 'short') || row.sizes.some((size) => owedTo(size) > 0);
  if (!isAskedFor || row.isGone || row.class === 'derived') return row.sizes.map(() => 0);
  const then = row.sizes.map((size) => ({
    ...size,
    quantity: roundQuantity(size.quantity + comingOf(size) - owedTo(size)),
    // Too few pieces are too few, whatever they weigh.
    ...(size.dual &&
      dualStatus(size.dual) === 'low' && { minimum: Math.max(size.minimum ?? 0, size.quantity) }),
  }));
  return lackOfSizes(row.minimum, then).map((lack, at) => {
    const size = row.sizes[at]!;
    // The kitchen makes it, and no supplier has it.
    if (size.isMadeHere) return 0;
    // Nobody knows how many there are, but how many have come, and for how many customers wait.
    const known = Math.max(0, size.quantity) + comingOf(size);
    if (size.neverCounted) return Math.max(0, roundQuantity(owedTo(size) - known));
    const { quantity, minimum = row.minimum } = then[at]!;
    // What was ordered is just enough, and nobody wants to have more.
    return comingOf(size) > 0 && quantity === 0 && !minimum ? 0 : lack;
  });
}

function proposedLine(row: StockRow, size: StockSize, lack: number): ReceiveLine {
  const line = blankLine(row, size);
  const unit = row.units.find(({ pack }) => pack) ?? line.unit;
  const text = padTextOf(Math.ceil(lack / unit.factor));
  return {
    ...line,
    unit,
    ...lastPrice(size.costMicros, unit),
    text,
    isFresh: true,
    isAsked: true,
    isProposed: true,
  };
}

/** Opens the line of a size, and with `isScan` adds one to it. */
export function addGoods(row: StockRow, size: StockSize, isScan = false): ReceiveLine {
  const known = chosenDelivery(deliveries.get()).lines.find(({ variantId }) => variantId === size.variantId);
  const way = wayOf(deliveries.get().chosen);
  const line: ReceiveLine = known ?? {
    // What goes away is what lies here.
    ...blankLine(row, size, way === 'transfer' ? entryUnit(row.units, size.quantity) : undefined),
    ...(way === 'order' && { isAsked: true }),
    ...(way === 'transfer' && { most: size.quantity }),
    // What hasn't come has neither batch nor number.
    ...(way === 'receive' && { tracksBatches: row.tracksBatches }),
    ...(way !== 'order' && row.tracksSerials && { serials: [] }),
    ...(way !== 'order' && size.dual && { both: noneCame(size.dual) }),
  };
  // A gram more of what is weighed says nothing.
  const adds = isScan && !line.owed && !isMeasured(line);
  const next = adds
    ? changed(line, {
        text: padTextOf(Math.floor(Number(line.text.replace(',', '.')) || 0) + 1),
        isFresh: true,
      })
    : line;
  changeDelivery((delivery) => {
    const others = withoutIdle(delivery.lines, next.key);
    return {
      ...unwantedBeside(delivery, others),
      current: next.key,
      lines: known ? others.map((each) => (each === known ? next : each)) : [next, ...others],
    };
  });
  return next;
}

/** A number that was scanned or typed. The first beyond what was typed says that one more has come. */
export function addSerialTo(line: ReceiveLine, typed: string): void {
  const serial = typed.trim();
  const { serials = [], unit } = line;
  if (!serial || serials.includes(serial)) return;
  const next = [...serials, serial];
  const isMore = next.length > receivedOf(line) && unit.factor === 1;
  changeLine(line.key, {
    serials: next,
    ...(isMore ? { text: padTextOf(next.length) } : { isFresh: line.isFresh }),
  });
}

/** One fewer of what the camera has counted. */
export function takeOneOff({ key, text }: ReceiveLine): void {
  const left = Math.floor(Number(text.replace(',', '.')) || 0) - 1;
  if (left > 0) changeLine(key, { text: padTextOf(left), isFresh: true });
  else removeLine(key);
}

const isMeasured = ({ unit, baseUnit }: ReceiveLine) =>
  !unit.pack && (unit.decimal || ['g', 'gram', 'ml'].includes(baseUnit?.toLowerCase() ?? ''));

/**
 * Everything that is still to come of an order: one press receives it. After the order has changed, what was typed
 * before gives way to what it says now, and stays beside it.
 */
export function proposeOrder(order: PurchaseOrder, rows: readonly StockRow[]): void {
  deliveries.set(({ chosen, all }) => {
    const before = all.get(order.id);
    if (before && (isFixed(before) || before.order === order)) return { chosen, all };
    const lines = order.lines.flatMap((line) => {
      const proposed = lineOf(line, rows);
      if (!proposed) return [];
      const typed = before?.lines.find(({ key }) => key === line.id);
      if (!typed) return proposed;
      const isSame = typed.owed?.quantity === proposed.owed?.quantity;
      if (isSame) return { ...proposed, ...typed, owed: proposed.owed };
      const { batch, expiry, serials, both, isFree, was } = typed;
      const earlier = typed.isFresh ? was : quantityIn(typed);
      return { ...proposed, batch, expiry, serials, both, isFree, was: earlier };
    });
    const current = lines.some(({ key }) => key === before?.current) ? before!.current : null;
    const eventId = before?.eventId ?? newClientEventId();
    return { chosen, all: new Map(all).set(order.id, { ...before, eventId, order, lines, current }) };
  });
}

function lineOf(line: PurchaseOrderLine, rows: readonly StockRow[]): ReceiveLine | undefined {
  const owed = owedOf(line);
  if (owed <= 0) return undefined;
  const variantId = line.item_variant_id;
  const row = rows.find(({ sizes }) => sizes.some((size) => size.variantId === variantId));
  const { dual, costMicros } = row?.sizes.find((size) => size.variantId === variantId) ?? {};
  const factor = lineFactor(line);
  const known: readonly PadUnit[] = row?.units ?? [{ label: '', factor: 1, pack: false, decimal: false }];
  const [label = ''] = (line.alt_unit_label ?? '').trim().split(/\s+/);
  const ordered = known.find(
    (unit) => unit.factor === factor && (unit.pack || factor === 1 || sameUnitSize(unit.label, label)),
  );
  const pack = factor > 1 &&
    !ordered && { label: label || `× ${factor}`, factor, pack: true, decimal: false };
  const units = pack ? [pack, ...known] : known;
  const inPacks = factor > 1 && owed % factor === 0 ? pack || ordered : undefined;
  const unit = inPacks || entryUnit(known, owed);
  const written = [line.item_name, line.variant_name?.trim()].filter(Boolean).join(' · ');
  return {
    key: line.id,
    variantId,
    name: nameOfSize(row, variantId, written) || line.sku || '–',
    units,
    unit,
    baseUnit: row?.unit,
    tracksBatches: row?.tracksBatches ?? false,
    text: padTextOf(owed / unit.factor),
    isFresh: true,
    ...lastPrice(poLineNoPrice(line) ? costMicros : undefined, unit),
    batch: '',
    expiry: '',
    ...(row?.tracksSerials && { serials: [] }),
    ...(dual && { both: noneCame(dual) }),
    ...(line.is_uncounted && { isUncounted: true }),
    owed: {
      quantity: owed,
      factor,
      price: poLineEntryPrice(line),
      ...(line.line_subtotal && { agreed: [line.line_subtotal, Number(line.quantity_ordered)] }),
    },
  };
}

const quantityIn = ({ text, unit }: ReceiveLine) => `${text || '0'} ${unit.label}`.trim();

/** In the unit that the stock is kept in. */
export const receivedOf = ({ both, ...line }: ReceiveLine): number =>
  both ? weightOf({ ...line, both }) : (padBaseQuantity(line.text, line.unit) ?? 0);

const hasCome = (line: ReceiveLine) => receivedOf(line) > 0 || padMoney(line.both?.pieces ?? '') > 0;

export const comingLines = ({ lines }: Delivery): ReceiveLine[] => lines.filter(hasCome);

/** What keeps a line from being received. */
export function lackOf(line: ReceiveLine): 'weight' | 'pieces' | 'batch' | 'expiry' | 'serials' | null {
  const came = receivedOf(line);
  const { both } = line;
  if (both && came <= 0 && hasCome(line)) return 'weight';
  // Nobody pays by the kilogram for what nobody has weighed. What is only asked for can't be weighed yet.
  const isGuess = both?.basis === 'unit' && bothOf({ ...line, both }).estimated === 'grams';
  if (isGuess && !line.isAsked && !line.isLastPrice && costOf(line)) return 'weight';
  // An estimate is no count that anybody paid for.
  if (both?.basis === 'piece' && came > 0 && padMoney(line.price) > 0 && !padMoney(both.pieces))
    return 'pieces';
  // What lies here without a number may leave without one.
  const needsNumbers = line.serials && line.most === undefined;
  if (came > 0 && needsNumbers && line.serials?.length !== came) return 'serials';
  if (!line.tracksBatches || came <= 0) return null;
  if (line.batch.trim() === '') return 'batch';
  return expiryOf(line) === null ? 'expiry' : null;
}

/** "" when none was typed, null for a day that doesn't exist. */
export const expiryOf = ({ expiry }: ReceiveLine): string | null => expiryToIso(maskExpiry(expiry));

/** What so many of an order's goods should cost. */
export function agreedFor({ owed }: ReceiveLine, quantity: number): number | undefined {
  if (owed?.agreed) return Math.round((quantity * owed.agreed[0]) / owed.agreed[1]);
  return owed?.price ? Math.round((quantity / owed.factor) * owed.price) : undefined;
}

/** What the goods of a line cost; missing where nobody has said it. */
export function costOf(line: ReceiveLine): number | undefined {
  const { unit, price, isFree, both } = line;
  if (isFree) return 0;
  const typed = padMoney(price);
  if (typed <= 0) return agreedFor(line, receivedOf(line));
  if (both?.basis === 'total') return typed;
  const priced = both?.basis === 'piece' ? bothOf({ ...line, both }).pieces : receivedOf(line) / unit.factor;
  return Math.round(priced * typed);
}

export const sendTo = (outletId: string): void => changeDelivery(() => ({ to: outletId }), TRANSFER);

export const noteTransfer = (note: string): void => changeDelivery(() => ({ note }), TRANSFER);

export const expectOn = (expected: string): void => changeDelivery(() => ({ expected }), ORDER);

export const payWith = (payment: DeliveryPayment | undefined): void =>
  changeDelivery(() => ({ payment, paidBy: undefined }));
export const paidElsewhere = (paidBy: string | undefined): void =>
  changeDelivery(() => ({ payment: undefined, paidBy }));

const priceOfAll = (delivery: Delivery): number =>
  comingLines(delivery).reduce((sum, line) => sum + (costOf(line) ?? 0), 0);

/** What is to be paid: as it was typed, else what the goods cost together. */
export const toPay = (delivery: Delivery): number =>
  padMoney(delivery.payment?.total ?? '') || priceOfAll(delivery);

/** Of goods whose prices are all known: by how much less than that is paid now, and whether it was given off. */
export function paidLess(delivery: Delivery): { amount: number; isDiscount: boolean } | undefined {
  const [price, paid] = [priceOfAll(delivery), toPay(delivery)];
  const isKnown = comingLines(delivery).every((line) => costOf(line) !== undefined);
  const isPaid = delivery.payment && delivery.payment.from !== 'later';
  return isPaid && isKnown && paid < price
    ? { amount: price - paid, isDiscount: isDiscount(price, paid) }
    : undefined;
}

/** A business with several outlets has to know whose money it was, or the goods cost it twice. */
export const lacksPayer = (delivery: Delivery): boolean =>
  !delivery.payment && !delivery.paidBy && comingLines(delivery).some(({ isFree }) => !isFree);

export const forgetDelivery = (key: string): void =>
  deliveries.set(({ chosen, all }) => {
    const left = new Map(all);
    left.delete(key);
    return { chosen: chosen === key ? NO_ORDER : chosen, all: left };
  });

export const cameOf = (orderId: string | null | undefined): void =>
  changeDelivery(() => ({ cameOf: orderId }), NO_ORDER);

/** Without an answer nobody may change what was sent; any answer frees it. */
export const markDelivery = (key: string, isUnsure: true | undefined): void =>
  keep(() => ({ isUnsure, isSent: undefined }), key);
export const markSent = (key: string): void => keep(() => ({ isSent: true }), key);

/** Begun deliveries follow their orders, and go with them. */
export function followOrders(orders: readonly PurchaseOrder[], rows: readonly StockRow[]): void {
  for (const [key, delivery] of deliveries.get().all) {
    if (!delivery.order || isFixed(delivery)) continue;
    const now = orders.find(({ id }) => id === key);
    if (now) proposeOrder(now, rows);
    else forgetDelivery(key);
  }
}
