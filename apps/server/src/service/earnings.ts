import { type CommissionLine, commissionForOrder } from '@meradin/domain/commission/commissionForOrder';
import { type CommissionUnit, UNIT_MICRO } from '@meradin/domain/commission/commissionOrder';
import { commissionSettingsAt, pays } from '@meradin/domain/commission/commissionRules';
import { addAmounts, MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { largestRemainder } from '@meradin/domain/money/largestRemainder';
import { tipLeft } from '@meradin/domain/refund/refundPreview';
import { lineClassOf, typedLineClass } from '@meradin/domain/service/lineClass';
import { isKept } from '../bills/keptMoney.ts';
import { grossOf, isStanding } from '../bills/lines.ts';
import { type OrderItemRow, type OrderRow, orderItems, type RefundRow, refunds } from '../bills/rows.ts';
import { type ItemRow, items } from '../catalog/itemRows.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import type { NewRow } from '../core/store/table.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { paketLedger } from '../packs/rows.ts';
import { sessionPrices } from '../packs/sessionPrices.ts';
import { type StockMove, stockMoves } from '../stock/ledger.ts';
import { commissionRates, commissionSettings, type EarningRow, staffEarnings } from './commissionRows.ts';
import { serviceStaff } from './serviceStaff.ts';

type Earning = Omit<NewRow<EarningRow>, 'id'>;

/** After a sale, and whenever something changes about it. */
export const recountEarnings = ({ db }: { db: Db }, order: OrderRow): void => countEarnings(db, [order]);

/** Works out what people earn on these bills, by the rules of their day. */
export function countEarnings(db: Db, bills: readonly OrderRow[]): void {
  const ofServices = bills.filter(({ vertical }) => vertical === 'service');
  const ids = ofServices.map(({ id }) => id);
  if (ids.length === 0) return;
  const earningsOf = earningsOn(db, ids);
  const beforeOf = lookUpBy(db, staffEarnings, 'order_id', ids);
  for (const order of ofServices) keep(db, beforeOf(order.id), earningsOf(order));
}

/** Most of what is worked out anew stays as it was. */
function keep(db: Db, before: readonly EarningRow[], now: readonly Earning[]): void {
  const keyOf = ({ order_item_id, staff_id, role }: Earning) => `${order_item_id} ${staff_id} ${role}`;
  const left = new Map(before.map((row) => [keyOf(row), row]));
  for (const earning of now) {
    const known = left.get(keyOf(earning));
    left.delete(keyOf(earning));
    if (!known) db.insert(staffEarnings, earning);
    else if (
      known.commission !== earning.commission ||
      known.tip !== earning.tip ||
      known.amount !== earning.amount ||
      known.quantity !== earning.quantity
    )
      db.update(staffEarnings, known.id, earning);
  }
  for (const { id } of left.values()) db.remove(staffEarnings, id);
}

function earningsOn(db: Db, ids: readonly string[]): (order: OrderRow) => Earning[] {
  const linesOf = lookUpBy(db, orderItems, 'order_id', ids);
  const refundsOf = lookUpBy(db, refunds, 'order_id', ids);
  const sessionsOf = lookUpBy(db, paketLedger, 'order_id', ids);
  const priceOf = sessionPrices(db, ids.flatMap(sessionsOf));
  const itemOf = lookUp(db, items, ids.flatMap(linesOf), ({ item_id }) => item_id);
  const drawnBy = ({ id, stock_line_id }: OrderItemRow) => stock_line_id ?? id;
  const movesOf = db.first(commissionSettings, { materials_deducted: true })
    ? lookUpBy(db, stockMoves, 'source_id', ids.flatMap(linesOf).map(drawnBy))
    : () => [];
  const rules = new Map<string, ReturnType<typeof rulesAt>>();
  return (order) => {
    if (order.status !== 'closed' || order.kind || !order.closed_at) return [];
    const outletRules = rules.get(order.outlet_id) ?? rulesAt(db, order.outlet_id);
    rules.set(order.outlet_id, outletRules);
    return earned(order, {
      ...outletRules,
      lines: linesOf(order.id).filter((line) => isStanding(line) && !line.parent_order_item_id),
      refunds: refundsOf(order.id),
      sessionValueOf: (lineId) => {
        const use = sessionsOf(order.id).findLast((entry) => entry.order_item_id === lineId);
        return use?.kind === 'use' ? priceOf(use) : null;
      },
      itemOf,
      materialsOf: (line) =>
        linesOf(order.id)
          .filter(({ id, parent_order_item_id }) => id === line.id || parent_order_item_id === line.id)
          .flatMap((part) => movesOf(drawnBy(part)).map((move) => ({ move, quantity: part.quantity }))),
    });
  };
}

/** What kind of work a line was; what was typed at the till says so itself. */
export const classOfLine = (
  line: Pick<OrderItemRow, 'item_id' | 'name' | 'open_revenue_class' | 'kursus'>,
  item: ItemRow | undefined,
) => {
  if (item) return lineClassOf(item);
  return isKept(line) ? 'biaya_lain' : typedLineClass(line);
};

const rulesAt = (db: Db, outlet_id: string) => ({
  outlet: db.get(outlets, outlet_id),
  settings: db.list(commissionSettings, { outlet_id }),
  rates: db.list(commissionRates, { outlet_id }),
  people: new Set(db.list(serviceStaff, { outlet_id }).map(({ id }) => id)),
});

/** Whether whoever sold the goods of a bill earns by them: by the rules of its day, and where somebody could be named. */
export function sellersEarn(db: Db): (order: OrderRow) => boolean {
  const rules = new Map<string, ReturnType<typeof rulesAt>>();
  return ({ outlet_id, closed_at, vertical, titipan, kind }) => {
    // Parts that were built into what somebody had left earn nothing.
    if (vertical !== 'service' || titipan === 'dropoff' || kind || !closed_at) return false;
    const here = rules.get(outlet_id) ?? rulesAt(db, outlet_id);
    rules.set(outlet_id, here);
    const { outlet, settings, people } = here;
    return (
      people.size > 0 && pays(commissionSettingsAt(settings, businessDate(outlet, closed_at))?.goods_kind)
    );
  };
}

interface SoldWork extends ReturnType<typeof rulesAt> {
  lines: readonly OrderItemRow[];
  refunds: readonly RefundRow[];
  /** Of a line that was paid with a session: what the customer had paid for it. */
  sessionValueOf: (lineId: string) => number | null;
  itemOf: (id: string | null) => ItemRow | undefined;
  /** What a line has taken from the shelf, where that lowers what people earn. */
  materialsOf: (line: OrderItemRow) => { move: StockMove; quantity: number }[];
}

function earned(order: OrderRow, work: SoldWork): Earning[] {
  const { outlet, settings, rates, people } = work;
  const business_date = businessDate(outlet, order.closed_at!);
  const returned = addAmounts(work.refunds.map(({ amount }) => amount));
  const isAllBack = order.grand_total > 0 && returned >= order.grand_total;
  // Whatever came back whole earns nobody anything, however it was given back. Sessions were paid with their package.
  const lines = isAllBack ? work.lines.filter(({ id }) => work.sessionValueOf(id) !== null) : work.lines;

  const kindOf = (line: OrderItemRow) => classOfLine(line, work.itemOf(line.item_id || null));
  const discounts = isAllBack ? lines.map(() => 0) : discountsOf(order, lines);
  const units = lines.map((line, at): CommissionUnit => {
    const kind = kindOf(line);
    const { left, gross, back } = pricesOf(line, work.refunds, kind === 'paket');
    return {
      id: line.id,
      item_id: line.item_id || null,
      class: kind === 'goods' ? 'goods' : 'service',
      earns: kind !== 'biaya_lain',
      // Packages and memberships pay whoever sells them only where the deal names them.
      named_only: kind === 'paket' || kind === 'member',
      remaining_micro: left,
      value_override: null,
      paid_ahead: work.sessionValueOf(line.id),
      parts: [
        {
          subtotal: isAllBack ? 0 : gross - back,
          own_discount: discounts[at]!,
          qty_micro: microOf(line.quantity),
          remaining_micro: left,
          cost_minor: costOf(work.materialsOf(line)),
        },
      ],
      people: (line.staff ?? [])
        .filter(({ staff_id }) => people.has(staff_id))
        .map(({ staff_id, kind }) => ({ staff_id, kind })),
    };
  });
  const discount_total = addAmounts(units.flatMap(({ parts }) => parts.map((part) => part.own_discount)));
  const shares = commissionForOrder({ business_date, settings, rates, discount_total, units });

  const common = { outlet_id: outlet.id, order_id: order.id, business_date };
  const rows = lines.flatMap((line, at): Earning[] => {
    const kind = kindOf(line);
    const unit = units[at]!;
    if (kind === 'biaya_lain' || unit.remaining_micro <= 0) return [];
    const part = unit.parts[0]!;
    const amount = Math.round(
      ((part.subtotal - part.own_discount) * unit.remaining_micro) / (part.qty_micro || 1),
    );
    const about = {
      ...common,
      order_item_id: line.id,
      kind,
      name: line.name,
      tip: 0,
      amount,
      quantity: unit.remaining_micro / UNIT_MICRO,
    };
    if (unit.people.length === 0) {
      return kind === 'service' ? [{ ...about, staff_id: null, role: 'nobody', commission: 0 }] : [];
    }
    return unit.people.map(({ staff_id, kind: place }) => {
      const own = shares.find((share) => share.unit_id === line.id && share.staff_id === staff_id);
      const isAlone = unit.people.filter((person) => person.kind === 'utama').length < 2;
      const role: CommissionLine['role'] =
        kind === 'goods' ? 'produk' : place === 'asisten' ? 'asisten' : isAlone ? 'utama' : 'berdua';
      return { ...about, staff_id, role, commission: own?.amount ?? 0 };
    });
  });
  const tip = tipLeft(order, work.refunds);
  if (tip <= 0 || isAllBack) return rows;
  const tipped = order.terms.tip_staff?.staff_id;
  return [
    ...rows,
    {
      ...common,
      order_item_id: null,
      kind: 'tip',
      role: 'tip',
      name: '',
      quantity: 1,
      commission: 0,
      staff_id: tipped && people.has(tipped) ? tipped : null,
      amount: tip,
      tip,
    },
  ];
}

/** At what it cost then. What nobody knows the price of is left out. */
const costOf = (taken: ReturnType<SoldWork['materialsOf']>): number =>
  Math.round(
    taken.reduce(
      (sum, { move, quantity }) =>
        move.quantity < 0 && move.source_quantity
          ? sum - (move.quantity * (move.unit_cost_micros ?? 0) * quantity) / move.source_quantity
          : sum,
      0,
    ) / MICROS_PER_RUPIAH,
  );

const microOf = (quantity: number) => Math.round(quantity * UNIT_MICRO);

/**
 * What was taken off each line, by the prices that customer and staff have seen: lines keep it without their taxes,
 * which would be off by a rupiah here and there. Together it is what the receipt says.
 */
function discountsOf({ promo_totals: told }: OrderRow, lines: readonly OrderItemRow[]): number[] {
  const worked = lines.map((line) =>
    line.line_subtotal > 0 ? Math.round(((line.line_discount ?? 0) * grossOf(line)) / line.line_subtotal) : 0,
  );
  if (!told) return worked;
  const offers = addAmounts(told.promotions.map(({ amount_gross_minor }) => amount_gross_minor));
  const paid = told.subtotal_minor - offers - told.manual_discount_minor;
  const off = addAmounts(lines.map(grossOf)) - paid;
  return Math.abs(off - addAmounts(worked)) <= lines.length ? largestRemainder(off, worked) : worked;
}

/** By the prices that customer and staff have seen, taxes within them included. */
function pricesOf(line: OrderItemRow, given: readonly RefundRow[], isPackage: boolean) {
  const gross = grossOf(line);
  const ofLine = given
    .flatMap(({ lines }) => lines)
    .filter(({ order_item_id }) => order_item_id === line.id)
    .map((each) => ({
      ...each,
      // Of a package that is given back, the used sessions and the fee stay sold.
      micro: isPackage ? 0 : microOf(Number(each.quantity)),
    }));
  const left = microOf(line.quantity) - addAmounts(ofLine.map(({ micro }) => micro));
  const back = addAmounts(
    ofLine.map((each) => (each.micro > 0 ? 0 : (each.amount_minor ?? 0) + (each.tax_refunded_minor ?? 0))),
  );
  return { gross, back, left: back > 0 && back >= gross ? 0 : Math.max(0, left) };
}
