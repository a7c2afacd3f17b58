/*
 * Puts together the receipt of one order from its row, its lines, its payments and the tables
 * around them, anew on each call. `receiptOf` is the way in, and the helpers below it each work
 * out one part. The order's `kind` decides what the lines are: with one, a single line says what
 * the money was for, and without one, each standing line is shown. Amounts come from what the
 * order, its lines and its payments hold, while names, address and halal state are looked up.
 */
import { ratedTax } from '@meradin/domain/bill/ratedTax';
import { receiptWork } from '@meradin/domain/bill/receiptRows';
import { writtenNames } from '@meradin/domain/bill/writtenNames';
import { addAmounts } from '@meradin/domain/money/amounts';
import { itemsHalalSafe } from '@meradin/domain/money/halal';
import { hiburanOnReceipt } from '@meradin/domain/money/hiburanOnReceipt';
import { playedTime } from '@meradin/domain/rental/bill/timeDetail';
import { receiptNamesStaff } from '@meradin/domain/service/receiptNamesStaff';
import type { BillTerms } from '@meradin/wire/bills/bills';
import { paidWay } from '@meradin/wire/bills/paidWay';
import type { ApiReceipt, ApiReceiptLine } from '@meradin/wire/payment/receipts';
import { grossOf, quantityText, standingLines } from '../bills/lines.ts';
import { type OrderItemRow, type OrderRow, payments, refunds } from '../bills/rows.ts';
import { reservations } from '../booking/rows.ts';
import { type tenants, users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { debtorName, paidOfDebt, settledDebt } from '../customers/debtPaymentRows.ts';
import { debts } from '../customers/debts.ts';
import { memberStand } from '../customers/memberStand.ts';
import { customers } from '../customers/rows.ts';
import { addressAt } from '../outlet/formerPlaces.ts';
import { outlets } from '../outlet/outlets.ts';
import { typeSetupOf } from '../outlet/typeSetups.ts';
import { promosOfLines } from '../promo/promoOnReceipt.ts';
import { rentalOutlets } from '../rental/configRows.ts';
import { lotsOfMember } from '../rental/prepaid/lots.ts';
import { prepaidLots } from '../rental/prepaid/rows.ts';
import { hasTeam } from '../service/serviceStaff.ts';
import { floorTables } from '../tables/tables.ts';
import { receiptGoods } from '../titipan/receiptGoods.ts';
import { stateOf } from '../titipan/rows.ts';
import { sizeOfLine, soldItems, weightUnitOf } from '../transactions/soldItems.ts';
import { optionNames } from './optionNames.ts';
import { toldTotals } from './toldTotals.ts';

/** The receipt of a bill, as it stands now. */
export function receiptOf(
  db: Db,
  order: OrderRow,
  tenant: Pick<RowOf<typeof tenants>, 'display_name' | 'npwp' | 'receipt_config'>,
): ApiReceipt {
  const outlet = db.get(outlets, order.outlet_id);
  // Falls back to whoever opened the order as long as no cashier is set on it.
  const cashier = db.find(users, order.cashier_user_id ?? order.opened_by_user_id);
  const { delivery } = order;
  // Looked up before the receipt is built because two parts need it: it hides `fulfillment_type`,
  // and it goes onto each line of an order without a `kind`.
  const prepaid = prepaidOf(db, order);
  // Only an explicit `false` in the tenant's settings turns staff names off, so a tenant without
  // `receipt_config` counts as wanting them. The answer rules both the people on the lines and
  // `tip_for`.
  const namesStaff = receiptNamesStaff({
    isWanted: tenant.receipt_config?.['show_staff'] !== false,
    hasRole: typeSetupOf(outlet.business_type)?.receipt_role ?? true,
    isTeam: hasTeam(db, outlet.id),
  });
  // A refund is shown without its `cash_rounding_minor`: 50000 with 200 of it reads 49800. An
  // empty `npwp` is left out rather than shown blank.
  return {
    order_id: order.id,
    order_number: order.order_number,
    kitchen_number: order.kitchen_number,
    status: order.status,
    vertical: order.vertical,
    // Money for a debt or a balance is neither eaten here nor taken away.
    fulfillment_type: order.kind || prepaid ? undefined : order.fulfillment_type,
    opened_at: order.opened_at,
    closed_at: order.closed_at,

    tenant_name: tenant.display_name,
    tenant_npwp: tenant.npwp || undefined,
    outlet_name: outlet.name,
    outlet_address: addressAt(db, outlet.id, order.closed_at),
    outlet_phone: outlet.phone,
    table_code: db.find(floorTables, order.table_id)?.code,
    cashier_name: cashier?.display_name,
    order_customer_name: order.customer_name,
    goods: order.titipan && receiptGoods(db, stateOf(db, order)),
    delivery_recipient: delivery?.recipient,
    delivery_phone: delivery?.phone,
    delivery_address: delivery?.address,

    halal_safe: isHalalSafe(db, order),
    lines: order.kind
      ? [moneyLine(db, order)]
      : linesOf(db, order, namesStaff).map((line) => ({
          ...line,
          prepaid,
        })),
    subtotal: order.subtotal,
    discount_total: order.discount_total,
    promo_totals: toldTotals(order),
    tax_lines: taxLines(order),
    tax_total: order.tax_total,
    taxes_by_code: order.taxes_by_code,
    hiburan: hiburanOnReceipt(outlet.hiburan_config, db.find(rentalOutlets, outlet.id)?.settings),
    service_charge_total: order.service_charge_total,
    delivery_fee_minor: order.delivery_fee_minor,
    tip_amount: order.tip_amount,
    tip_for: order.tip_amount > 0 && namesStaff ? order.terms.tip_staff?.name : undefined,
    rounding_adjustment: order.rounding_adjustment,
    grand_total: order.grand_total,
    payments: paidWith(db, order),
    refunds: db
      .list(refunds, { order_id: order.id }, { order: 'created_at' })
      .map(({ created_at, amount, cash_rounding_minor: kept = 0 }) => ({
        created_at,
        amount: amount - kept,
      })),
    debt_payments: paidOfDebt(db, order),
    debtor_name: debtorName(
      order,
      db.list(debts, { source_order_id: order.id }).map(({ customer_id }) => db.find(customers, customer_id)),
    ),
    ...memberStand(db, order),
  };
}

/** Hours that a member buys ahead are a sale of their own. */
function prepaidOf(db: Db, { id: order_id }: OrderRow): ApiReceiptLine['prepaid'] {
  const lot = db.first(prepaidLots, { order_id });
  if (!lot) return undefined;
  // The last day comes from the member's lots taken together, not from the lot's own row. If this
  // lot isn't among them, or has no last day, the minutes are still shown, without a date.
  const { last_day } = lotsOfMember(db, lot.customer_id).find(({ lot_id }) => lot_id === lot.id) ?? {};
  return { minutes: lot.minutes_total, last_day: last_day ?? undefined };
}

/** Change is cash: what was paid ahead and went back onto a balance at the end has paid nothing. */
function paidWith(db: Db, { id: order_id, closed_at }: OrderRow): ApiReceipt['payments'] {
  const rows = db.list(payments, { order_id }, { order: 'processed_at' });
  // Only negative rows that aren't cash and bear exactly the time of closing count here.
  // `closed_at` and `processed_at` must therefore be written with the same timestamp, or the
  // payment would show in full.
  const back = rows.filter(
    (row) => row.amount < 0 && row.method !== 'cash' && row.processed_at === closed_at,
  );
  // Returns are taken off first and rows filtered afterwards. A payment of 100000 with a return of
  // -30000 that names it reads 70000, and one that went back in full comes to 0 and disappears.
  // The filter also drops the negative rows themselves.
  return rows
    .map((row) => ({
      ...row,
      amount: addAmounts([
        row.amount,
        ...back.filter(({ returns_payment_id }) => returns_payment_id === row.id).map(({ amount }) => amount),
      ]),
    }))
    .filter(({ amount }) => amount > 0)
    .map((row) => ({
      ...paidWay(row),
      amount: row.amount,
      tendered_amount: row.tendered_amount,
      change_amount: row.change_amount,
      deposit: row.deposit,
    }));
}

/** Where there are no goods, the receipt says what the money was for. */
function moneyLine(db: Db, order: OrderRow): ApiReceiptLine {
  // The `!` holds because `receiptOf` calls this only for an order with a `kind`. A new kind needs
  // its entry in `NAMES_OF`, or this call throws.
  const about = NAMES_OF[order.kind!](db, order);
  return {
    name: about['id-ID'],
    name_localized: about,
    quantity: '1',
    unit_price: order.grand_total,
    line_total: order.grand_total,
    modifiers: [],
    is_bundle_child: false,
  };
}

/** The unit and its hour may still change, but not whose it is, nor the number under which they booked elsewhere. */
function depositNames(db: Db, { id, customer_name = '' }: OrderRow) {
  const booking = db.first(reservations, { dp_order_id: id });
  // Gives "(AYO #123)" for reference 123 and "(AYO)" where none is kept. For other bookings, or no
  // booking, it is `false` or undefined, which the filter below drops along with an empty name.
  const ref =
    booking?.booking_platform === 'ayo' &&
    `(${['AYO', booking.booking_platform_ref].filter(Boolean).join(' #')})`;
  const name = [customer_name, ref].filter(Boolean).join(' ');
  return { 'id-ID': `DP booking ${name}`, 'en-US': `Booking deposit ${name}`, 'zh-CN': `预订订金 ${name}` };
}

function debtNames(db: Db, order: OrderRow) {
  // Where no debt is found the label stands without a number, so the receipt can still be made.
  const number = settledDebt(db, order)?.order_number ?? '';
  return { 'id-ID': `Bayar utang ${number}`, 'en-US': `Debt of ${number}`, 'zh-CN': `偿还欠款 ${number}` };
}

const topUpNames = () => ({ 'id-ID': 'Isi saldo', 'en-US': 'Top-up', 'zh-CN': '充值' });

/**
 * Keyed by the order's `kind`. Each function must return an `id-ID` text, since `moneyLine` takes
 * that one as the plain name and the whole set as the localized one.
 */
const NAMES_OF = { saldo_topup: topUpNames, debt_settlement: debtNames, rental_dp: depositNames };

function isHalalSafe(db: Db, { id }: OrderRow): boolean {
  // Judged by the items of the standing lines alone, so a line that no longer stands has no say in
  // it.
  const lines = standingLines(db, id);
  const { itemOf } = soldItems(db, lines);
  return itemsHalalSafe(lines.map((line) => itemOf(line.item_id)));
}

function linesOf(db: Db, { id, promo_totals }: OrderRow, showsStaff: boolean): ApiReceiptLine[] {
  const lines = standingLines(db, id);
  // The lookups are set up once for the whole bill and then asked line by line. `itemOf` may find
  // nothing, and the names are then taken from what is written on the line.
  const { itemOf, variantOf } = soldItems(db, lines);
  const promosOf = promosOfLines(db, id);
  const optionsOf = optionNames(db, lines);
  // A line with `cut_parts` is shown as one piece: with 4 parts and a gross of 25000 it reads
  // quantity 1, price 25000, and "1/4" ahead of its modifiers. Such a line inside a bundle keeps
  // its own quantity. The place of `receiptWork` matters: its fields replace those above it, such
  // as `unit_price`, and yield to those below it, such as `line_total`.
  return lines.map((line: OrderItemRow) => {
    const item = itemOf(line.item_id);
    return {
      name: line.name,
      name_localized: item?.name_localized ?? writtenNames(line),
      variant_name_localized: sizeOfLine(item, variantOf(line.item_variant_id), line),
      quantity: line.cut_parts && !line.parent_order_item_id ? '1' : quantityText(line.quantity),
      weight_unit_label: weightUnitOf(line, item),
      unit_price: line.cut_parts ? grossOf(line) : line.unit_price_minor,
      ...receiptWork(line, grossOf(line)),
      line_total: grossOf(line),
      line_discount_minor: (promo_totals && line.engine_line_discount_gross) || undefined,
      promo: promosOf(line.id),
      modifier_names: line.cut_parts ? undefined : optionsOf(line),
      modifiers: [...(line.cut_parts ? [`1/${line.cut_parts}`] : []), ...(line.modifiers ?? [])],
      serial_nos: line.serial_nos,
      played: playedTime(line.rental_detail),
      people: showsStaff && line.staff?.length ? line.staff.map(({ name }) => name) : undefined,
      note: line.note,
      allergy: line.allergy,
      is_bundle_child: line.parent_order_item_id !== null,
    };
  });
}

function taxLines({ taxes_by_code: taxes, tax_total: amount, terms }: OrderRow): ApiReceipt['tax_lines'] {
  // Taxes kept by code win over the sum, even if each part is 0 and no line comes of it. Codes
  // with a part of 0 are left out.
  if (taxes)
    return Object.entries(taxes).flatMap(([code, part]) =>
      part ? { label: ratedTax(code, terms.tax_rates_charged), amount: part } : [],
    );
  // A single line carries the whole sum, and a bill without tax gets none.
  return amount ? [{ label: taxLabel(terms), amount }] : [];
}

/** Of bills that only have the sum of their taxes, and the rates that it was worked out with. */
function taxLabel({ tax_rates_charged: rates, pb1_charged }: BillTerms): string {
  // PB1 counts as charged unless `pb1_charged` is exactly `false`, so terms that don't mention it
  // still name it. Both rates above 0 give "PPN + PB1", the same with `pb1_charged` false gives
  // "PPN", and no rates at all give "Pajak".
  const charged = [rates?.ppn_bp && 'PPN', rates?.pb1_bp && pb1_charged !== false && 'PB1'].filter(Boolean);
  return charged.join(' + ') || 'Pajak';
}
