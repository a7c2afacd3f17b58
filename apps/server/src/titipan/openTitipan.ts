import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import { isService } from '@meradin/domain/costing/serviceRecipe';
import { leastGrams } from '@meradin/domain/money/leastGrams';
import { momentRoundingInRange } from '@meradin/domain/preorder/momentRounding';
import { lineClassOf } from '@meradin/domain/service/lineClass';
import { formatNota } from '@meradin/domain/titipan/notaNumber';
import { daysToFetch } from '@meradin/domain/titipan/unclaimed';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { NewOrder } from '@meradin/wire/bills/orders';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { agreedOf } from '@meradin/wire/titipan/agreedOf';
import type { TitipanBlock, TitipanWorkers } from '@meradin/wire/titipan/titipanBlock';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { chargesNow, roundingThen } from '../bills/chargesThen.ts';
import { missedTaxChange } from '../bills/missedChange.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders } from '../bills/rows.ts';
import { figuresOfBill, priceBill, workOut } from '../bills/workedOut.ts';
import { items } from '../catalog/itemRows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { devices, tenants } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { asHeard, getHeard } from '../core/then.ts';
import { outlets } from '../outlet/outlets.ts';
import { takeSessions } from '../packs/sellPackages.ts';
import { allowDiscount } from '../promo/discountLimit.ts';
import { refuseKept } from '../stock/serials.ts';
import { repriced } from './reprice.ts';
import { type TitipanStateRow, titipanStates } from './rows.ts';
import { titipanSettings } from './titipanSettings.ts';

const DAY_MS = 86_400_000;
/** A till that is gone for longer may never send it. */
const AWAITED_MS = 3_600_000;
const MOST_DAYS = 365;

/** What the order of such goods has from the beginning; nothing for an ordinary bill. */
export function titipanFields(
  call: BusinessCall,
  { titipan, lines, visit_id }: NewOrder,
  outlet: Outlet,
): Partial<Pick<OrderRow, 'titipan' | 'charges' | 'visit_id' | 'paid_rounding_minor'>> {
  if (!titipan) return {};
  const { db, now, isFromQueue, tenantId } = call;
  const { kind = 'dropoff', ready_at, rounded_minor = 0 } = titipan;
  if (!isFromQueue) {
    const module = kind === 'preorder' ? 'pre_order' : 'titipan';
    if (!outlet.modules?.includes(module)) refuse(422, 'titipan_unavailable');
    const isFar = Date.parse(ready_at) > Date.parse(now) + MOST_DAYS * DAY_MS;
    if (isFar) refuse(422, 'titipan_edit_invalid', { details: { reason: 'ready_at_too_far' } });
  }
  const sold = db.list(items, { id: lines.map(({ item_id }) => item_id).filter(Boolean) });
  const charging = {
    ...getHeard(db, outlets, outlet.id),
    // An old nota says all that is owed.
    ...(titipan.pindahan && { default_service_charge_pct: '0' }),
  };
  const charges = chargesNow(charging, getHeard(db, tenants, tenantId), sold);
  const isFair = momentRoundingInRange(rounded_minor, roundingThen(charges));
  return { titipan: kind, visit_id, charges, paid_rounding_minor: (isFair && rounded_minor) || undefined };
}

/** Nothing leaves the shelf before somebody works on the goods, or the customer fetches them. */
export const linesToKeep = ({ titipan, lines }: NewOrder): BillLine[] =>
  titipan ? lines.map((line) => ({ ...line, hold_for_later: true })) : lines;

/** Takes goods in: their number, what was promised, and a price that holds until they are fetched. */
export function openTitipan(call: BusinessCall, opened: OrderRow, body: NewOrder): TitipanStateRow {
  const { db, isFromQueue } = call;
  const block = body.titipan!;
  const lines = db.list(orderItems, { order_id: opened.id });
  for (const { item_variant_id, serial_nos } of isFromQueue ? [] : lines)
    if (item_variant_id)
      refuseKept(db, { outlet_id: opened.outlet_id, item_variant_id, serial_nos }, opened.id);
  for (const line of lines) {
    const charged = chargedGrams(db, line);
    if (charged) db.update(orderItems, line.id, { charged_grams: charged });
  }
  if (block.workers) assignWork(db, lines.filter(isNobodys), block.workers);
  takeSessions(call, opened, lines);

  const told = body.bill_total_minor;
  const order = asTold(call, repriced(db, opened, 0), told);
  const priced = priceBill(db, order, lines);
  const { discount_total } = figuresOfBill(db, order);
  allowDiscount(
    call,
    order,
    { lines, priced, worked: workOut(priced, { discount_total, tip_amount: 0 }), given: NO_PROMOTIONS },
    {
      manual_discount_preset_id: order.declared?.manual_discount_preset_id,
      manual_discount_reason: order.declared?.manual_discount_reason,
      discount_approval: { discount_approval_id: body.reductions?.discount_approval_id },
      cashier_user_id: body.cashier_user_id,
      queued: isFromQueue,
    },
  );
  if (told !== undefined && told !== order.grand_total) {
    // The customer holds a paper that says so.
    if (!isFromQueue) refuse(422, 'bill_charges_differ', { due_minor: order.grand_total });
    recordAudit(db, {
      event_type: 'bill_figures_differ',
      order_id: order.id,
      details: { declared: told, worked_out: order.grand_total },
    });
  }
  return db.insert(titipanStates, {
    id: order.id,
    outlet_id: order.outlet_id,
    kind: order.titipan,
    status: 'received',
    status_changed_at: order.opened_at,
    created_at: order.opened_at,
    bags_collected: 0,
    people: block.workers,
    ...numberOf(db, block),
    device_id: db.find(devices, block.device_id)?.id,
    customer_phone: numberTold(block.customer_phone),
    ...agreedOf(block),
    ready_at: new Date(block.ready_at).toISOString(),
    ...termsOf(db, order.outlet_id),
    compensation_minor: 0,
    overpaid_kept_minor: 0,
    ...(isFromQueue &&
      block.follows_minor && {
        awaited_minor: block.follows_minor,
        awaited_until: new Date(Date.parse(call.now) + AWAITED_MS).toISOString(),
      }),
  });
}

/**
 * A till without a connection has taken it in by the taxes that it knew, and its customer holds a paper with that sum:
 * those are the charges of this order.
 */
function asTold({ db, isFromQueue }: BusinessCall, order: OrderRow, told: number | undefined): OrderRow {
  if (!isFromQueue || told === undefined || told === order.grand_total) return order;
  const sold = db.list(items, { id: Object.keys(order.charges?.items ?? {}) });
  const missed = missedTaxChange(db, order.outlet_id, ({ outlet, tenant }) => {
    const charges = chargesNow(outlet, tenant, sold);
    return figuresOfBill(db, { ...order, charges }).grand_total === told ? charges : undefined;
  });
  return missed ? db.update(orders, order.id, { charges: missed.found, grand_total: told }) : order;
}

const NO_PROMOTIONS = { byLine: new Map(), units: [], offers: [], confirmed: 0 };

/** Where the customer is told of their goods, as far as it can be read. */
export const numberTold = (typed = ''): string | null => normalizeIDPhone(typed) ?? (typed.trim() || null);

/** Two bags must not look the same: whoever comes second gets a counter behind the number. */
export function numberOf(
  db: Db,
  { nota_prefix = '', nota_letter, nota_seq }: Pick<TitipanBlock, 'nota_prefix' | 'nota_letter' | 'nota_seq'>,
) {
  const same = db
    .list(titipanStates, { nota_letter, nota_seq })
    .filter((row) => row.nota_prefix === nota_prefix);
  const nota = formatNota(nota_prefix, nota_letter, nota_seq);
  return {
    nota_prefix,
    nota_letter,
    nota_seq,
    nota_number: same.length > 0 ? `${nota}·${same.length + 1}` : nota,
    nota_duplicate: same.length > 0,
  };
}

/** What the customer agrees to. Later terms are for later goods. */
function termsOf(
  db: Db,
  outletId: string,
): Pick<TitipanStateRow, 'cancel_fee_kind' | 'cancel_fee_value' | 'unclaimed_days'> {
  const settings: TitipanSettings = asHeard(db, titipanSettings, outletId)?.settings ?? {};
  const { cancel_fee_kind: kind, cancel_fee_value = 0 } = settings;
  const unclaimed_days = daysToFetch({}, settings);
  return {
    ...((kind === 'fixed' || kind === 'percent') && { cancel_fee_kind: kind, cancel_fee_value }),
    ...(unclaimed_days > 0 && { unclaimed_days }),
  };
}

/** What a weighed line is charged as. */
export const chargedGrams = (
  db: Db,
  { item_id, measured_grams, bag_grams }: Pick<OrderItemRow, 'item_id' | 'measured_grams' | 'bag_grams'>,
): number | undefined =>
  measured_grams
    ? Math.max(measured_grams, leastGrams(bag_grams ?? [measured_grams], db.find(items, item_id)))
    : undefined;

/** Work that is done here, a set of it, too, and no goods that were bought along. */
export function isWorkLine(
  db: Db,
  { item_id, open_revenue_class }: Pick<OrderItemRow, 'item_id' | 'open_revenue_class'>,
): boolean {
  const item = db.find(items, item_id);
  return item ? isService(item) || lineClassOf(item) === 'service' : open_revenue_class !== 'goods';
}

/** Whoever was named for a line by itself keeps it. */
export const isNobodys = ({ staff }: OrderItemRow): boolean => !staff?.length;

/** Who works on the goods earns by them once they are fetched. */
export function assignWork(db: Db, lines: readonly OrderItemRow[], people: TitipanWorkers): void {
  for (const line of lines)
    if (isWorkLine(db, line)) db.update(orderItems, line.id, { staff: people.length > 0 ? people : null });
}

/** The order of such goods. An ordinary bill is none, whoever names it. */
export const titipanOrder = (db: Db, id: string): OrderRow => {
  const order = db.get(orders, id);
  return order.titipan ? order : refuse(422, 'titipan_not_open', { details: { status: order.status } });
};
