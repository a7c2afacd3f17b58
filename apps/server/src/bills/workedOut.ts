import { lineGross } from '@meradin/domain/bill/billLine';
import {
  type CartCharges,
  type CartTotals,
  computeCartTotals,
  type TaxContext,
} from '@meradin/domain/bill/cartTotals';
import { outletForOrder } from '@meradin/domain/bill/outletCharges';
import { makeTaxContext, type TaxedLine } from '@meradin/domain/bill/taxContext';
import { ticketHiburan } from '@meradin/domain/bill/ticketHiburan';
import { addAmounts } from '@meradin/domain/money/amounts';
import { percentOfFixedRate } from '@meradin/domain/rental/bill/fixedRate';
import type { BillFigures } from '@meradin/wire/bills/bills';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { categories } from '../catalog/categories.ts';
import { items } from '../catalog/itemRows.ts';
import { tenants } from '../core/identity.ts';
import { lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { type BilledLine, promisedOff } from '../promo/promisedOff.ts';
import { weightUnitOf } from '../transactions/soldItems.ts';
import { chargesOf, itemsThen, taxedItem } from './chargesThen.ts';
import { grossOf, isStanding, orderedAt, sharedDiscount } from './lines.ts';
import type { Charging } from './missedChange.ts';
import { type OrderItemRow, type OrderRow, orderItems } from './rows.ts';

/** What nobody but the till can know. */
type Declared = Pick<BillFigures, 'discount_total' | 'tip_amount' | 'delivery_fee_minor'> &
  Partial<Pick<BillFigures, 'tax_total'>>;

/** The lines of a bill as the tills read them, and by what rules they are taxed. */
export interface PricedBill {
  facts: BilledLine[];
  context: TaxContext<TaxedLine>;
}

/** The totals as a bill keeps them. */
export const figuresOf = (totals: CartTotals, grand_total = totals.totalRounded): BillFigures => ({
  subtotal: totals.subtotal,
  tax_total: totals.taxTotal,
  discount_total: totals.discount,
  service_charge_total: totals.serviceCharge,
  tip_amount: totals.tip,
  delivery_fee_minor: totals.extra,
  rounding_adjustment: grand_total - totals.total,
  grand_total,
});

type Served = Pick<OrderRow, 'outlet_id' | 'fulfillment_type' | 'sales_platform' | 'charges'>;

/** `then`: by other charges than those of today, where a bill was made by them. */
export const priceBill = (
  db: Db,
  order: Served,
  lines: readonly OrderItemRow[],
  then?: Charging,
): PricedBill => pricing(db, lines, then?.tenant)(order, lines, then?.outlet);

/** Reads once what the lines of many bills are priced by. */
function pricing(
  db: Db,
  all: readonly Pick<OrderItemRow, 'item_id'>[],
  tenant: Charging['tenant'] | undefined = db.first(tenants, {}),
) {
  const known = db.list(items, { id: all.map(({ item_id }) => item_id).filter(Boolean) });
  const itemsById = new Map(known.map((item) => [item.id, taxedItem(item, tenant)]));
  return (
    order: Served,
    lines: readonly OrderItemRow[],
    now: Outlet = db.get(outlets, order.outlet_id),
  ): PricedBill => {
    const { outlet, rounding } = chargesOf(order.charges, now, tenant);
    const served = { fulfillment: order.fulfillment_type ?? '', platform: order.sales_platform };
    const context = makeTaxContext(
      itemsThen(order.charges, itemsById),
      outletForOrder(outlet, served),
      served.platform ? undefined : rounding,
      ticketHiburan(outlet, () => db.list(categories)),
    );
    const unitOf = (line: OrderItemRow) => weightUnitOf(line, itemsById.get(line.item_id));
    return { facts: lines.map((line) => factsOf(line, unitOf(line))), context };
  };
}

interface PromisedLine {
  id: string;
  item_id: string;
  price_snapshot_minor?: number;
}

/** What a visit will come to whose services are promised at these prices: with all that a bill adds to them. */
export const totalOfPromised = (db: Db, outlet_id: string, lines: readonly PromisedLine[]): number =>
  totalsOfPromised(db, outlet_id, lines)(lines);

/** The same for many visits at once, of these services. */
export function totalsOfPromised(
  db: Db,
  outlet_id: string,
  services: readonly Pick<PromisedLine, 'item_id'>[],
): (lines: readonly PromisedLine[]) => number {
  const context = promisedTaxes(db, outlet_id, services);
  return (lines) => {
    const facts = lines.map(({ id, item_id: itemId, price_snapshot_minor: price = 0 }) => ({
      id,
      itemId,
      price,
      qty: 1,
    }));
    return computeCartTotals(facts, context).totalRounded;
  };
}

/** By what rules services are taxed that nobody has ordered yet. */
export const promisedTaxes = (
  db: Db,
  outlet_id: string,
  services: readonly Pick<PromisedLine, 'item_id'>[],
): TaxContext<TaxedLine> => pricing(db, services)({ outlet_id, fulfillment_type: 'dine_in' }, []).context;

export interface WorkedOut {
  totals: CartTotals;
  /** What people took off the whole bill, as they typed it. */
  manualGross: number;
}

/** What a bill comes to when its discount is the declared one, of which promotions explain a part. */
export function workOut(
  bill: PricedBill,
  declared: Declared,
  promoDiscountById?: ReadonlyMap<string, number>,
): WorkedOut {
  const withDiscount = discounting(bill, declared, promoDiscountById);
  const manualGross = grossDiscount(withDiscount, declared);
  return { totals: withDiscount(manualGross), manualGross };
}

/**
 * The same for a till that doesn't know a tax within the prices. Without taxes its discount is another sum than here, so
 * what is left to pay of the prices says how much was taken off. A tax that it adds to them is no part of that.
 */
export function workOutOtherwiseTaxed(
  bill: PricedBill,
  declared: BillFigures,
  promoDiscountById?: ReadonlyMap<string, number>,
): WorkedOut {
  const withDiscount = discounting(bill, declared, promoDiscountById);
  const { subtotal, discount_total, tax_total } = declared;
  const withinPrices = addAmounts(bill.facts.map((line) => lineGross(line))) - subtotal;
  const left = subtotal - discount_total + Math.min(tax_total, withinPrices);
  const manualGross = discount_total > 0 ? Math.max(0, withDiscount(0).discountBase - left) : 0;
  return { totals: withDiscount(manualGross), manualGross };
}

const discounting =
  (
    { facts, context }: PricedBill,
    { tip_amount: tip, delivery_fee_minor: extra }: Declared,
    promoDiscountById?: ReadonlyMap<string, number>,
  ) =>
  (manualDiscount: number) =>
    computeCartTotals(facts, context, { manualDiscount, promoDiscountById, tip, extra });

/** The sums of an open bill, for a till that doesn't send any. */
export const figuresOfBill = (db: Db, order: OrderRow): BillFigures => figuresOfBills(db, [order])(order);

/** The same for many of them at once. */
export function figuresOfBills(db: Db, bills: readonly OrderRow[]): (order: OrderRow) => BillFigures {
  const billOf = openBills(db, bills);
  return (order) => billOf(order).figures;
}

export interface OpenBill {
  figures: BillFigures;
  priced: PricedBill;
  /** What was taken off it, with the taxes in its prices. */
  off: CartCharges;
}

/** Open bills with all that their sums are made of. */
export function openBills(db: Db, bills: readonly OrderRow[]): (order: OrderRow) => OpenBill {
  const ids = bills.map(({ id }) => id);
  const linesOf = lookUpBy(db, orderItems, 'order_id', ids);
  const pricedOf = pricing(db, ids.flatMap(linesOf));
  return (order) => {
    const lines = linesOf(order.id).filter(isStanding);
    const priced = pricedOf(order, lines);
    const off = openCharges(db, order, lines, priced);
    const totals = computeCartTotals(priced.facts, priced.context, off);
    // Who fetches several preorders pays them in one go, and only that sum is rounded.
    const isOrdered = order.titipan === 'preorder';
    const figures = figuresOf(
      totals,
      isOrdered ? totals.total + (order.paid_rounding_minor ?? 0) : totals.totalRounded,
    );
    return { figures, priced, off };
  };
}

/** What these lines of an open bill come to, with what was taken off it. */
export const openTotals = (
  db: Db,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  bill = priceBill(db, order, lines),
): CartTotals => computeCartTotals(bill.facts, bill.context, openCharges(db, order, lines, bill));

function openCharges(db: Db, order: OrderRow, lines: readonly OrderItemRow[], bill: PricedBill): CartCharges {
  const {
    discount_total,
    manual_discount_gross,
    tip_amount = 0,
    delivery_fee_minor: extra,
  } = order.declared ?? {};
  // Of a bill that may have changed since, only what was given still counts, and not what that came to.
  if (discount_total !== undefined && (order.titipan || manual_discount_gross === undefined)) {
    const { manualGross } = workOut(bill, { discount_total, tip_amount, delivery_fee_minor: extra });
    return { manualDiscount: manualGross, tip: tip_amount, extra };
  }
  const off = order.split_locked ? { manualDiscount: sharedDiscount(lines) } : promisedOff(db, order, bill);
  const manualDiscount = (off.manualDiscount ?? 0) + (order.made_good_minor ?? 0);
  return { ...off, manualDiscount, tip: tip_amount, extra };
}

/** As the tills read the lines of an open bill. */
const factsOf = (line: OrderItemRow, qtyUnitLabel: string | undefined): BilledLine => ({
  id: line.id,
  orderedAt: orderedAt(line),
  // A piece of a dish is one thing with a price of its own.
  qty: line.cut_parts ? 1 : line.quantity,
  price: line.cut_parts ? grossOf(line) : line.unit_price_minor,
  lineAddOn: line.line_add_on_minor,
  lineDiscount: line.engine_line_discount_gross,
  lineDiscountPresetId: line.line_discount_preset_id,
  ...(line.is_later && { isLater: true }),
  ...(qtyUnitLabel && { qtyUnitLabel }),
  ...(line.parent_order_item_id && { parentServerLineId: line.parent_order_item_id }),
  itemId: line.item_id,
  isOpenItem: line.is_open_item,
  openTaxable: line.open_taxable,
  openApplyPpn: line.open_apply_ppn,
  openApplyPb1: line.open_apply_pb1,
  openTaxInclusive: line.open_tax_inclusive,
  openCategoryId: line.open_category_id,
  cls: line.open_revenue_class,
  rentalFine: line.rental_fine,
  lineKind: line.line_kind,
  taxCodeFixed: line.tax_code_fixed,
  taxRateFixed: percentOfFixedRate(line.tax_rate_fixed),
  taxAmountFixed: line.tax_amount_fixed,
  timeServiceMinor: line.time_service_minor,
});

/**
 * Bills say their discount without taxes. Several with them may come to as much: the one that leaves the taxes of the
 * bill is what was typed, else it is the least.
 */
function grossDiscount(
  totalsWith: (gross: number) => CartTotals,
  { discount_total: wanted, tax_total }: Declared,
): number {
  const { discount, discountBase } = totalsWith(0);
  if (wanted <= discount) return 0;
  let [low, high] = [0, discountBase];
  while (low < high) {
    const middle = Math.floor((low + high) / 2);
    if (totalsWith(middle).discount < wanted) low = middle + 1;
    else high = middle;
  }
  if (tax_total === undefined) return low;
  for (let gross = low; gross <= discountBase; gross++) {
    const totals = totalsWith(gross);
    if (totals.discount !== wanted) return low;
    if (totals.taxTotal === tax_total) return gross;
  }
  return low;
}
