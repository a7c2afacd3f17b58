/*
 * Builds the rows that tills show for a list of titipan orders, joining order, lines, payments,
 * refunds, debts, issues and the latest estimate. The tables are read up front into lookups keyed
 * by order id, and the loop then assembles each row from those. Open orders get their figures from
 * a freshly worked out bill, while others show the figures stored on the order. Rates come from
 * the charges kept with the order, and a line carries its own charges only where they differ from
 * the usual ones.
 */
import { lineDiscountGross } from '@meradin/domain/bill/billLine';
import { percentBp } from '@meradin/domain/bill/outletCharges';
import { namesWithSize } from '@meradin/domain/catalog/localizedName';
import { addAmounts } from '@meradin/domain/money/amounts';
import { OUTLET_ROUNDING_STEP } from '@meradin/domain/money/cashRounding';
import { type LineCharges, usualCharges } from '@meradin/domain/titipan/goodsTotals';
import { agreedOf } from '@meradin/wire/titipan/agreedOf';
import { setsAsOne } from '@meradin/wire/titipan/setsAsOne';
import type { TitipanLine, TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { grossOf, isStanding, quantityText } from '../bills/lines.ts';
import { isOpen } from '../bills/openOrder.ts';
import {
  type OrderItemRow,
  type OrderRow,
  orderItems,
  orders,
  type PaymentRow,
  payments,
  refunds,
} from '../bills/rows.ts';
import { type OpenBill, openBills } from '../bills/workedOut.ts';
import { items, itemVariants, modifiers } from '../catalog/itemRows.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { debts } from '../customers/debts.ts';
import { orderedOnce } from '../preorder/orderedOnce.ts';
import { estimateOf, titipanEstimates } from './estimateRows.ts';
import { type TitipanStateRow, titipanIssues } from './rows.ts';
import { standWith } from './stand.ts';

/** Orders as the tills show them. Everything is read once for all of them: a busy laundry has hundreds. */
export function titipanRows(
  db: Db,
  states: readonly TitipanStateRow[],
  about: { serverUrl: string; now: string },
): TitipanRow[] {
  // A state row has the id of its order, so the same ids serve for orders and for what hangs on
  // them.
  const ids = states.map(({ id }) => id);
  const orderOf = lookUp(db, orders, ids);
  // Only open orders go through openBills; the loop must ask billOf for no others.
  const open = ids.flatMap((id) => orderOf(id) ?? []).filter(isOpen);
  const billOf = openBills(db, open);
  const linesOf = lookUpBy(db, orderItems, 'order_id', ids);
  const all = ids.flatMap(linesOf);
  const lineView = lineViews(db, all);
  const moneyOf = lookUpBy(db, payments, 'order_id', ids);
  const backOf = lookUpBy(db, refunds, 'order_id', ids);
  const debtsOf = lookUpBy(db, debts, 'source_order_id', ids);
  const issuesOf = lookUpBy(db, titipanIssues, 'order_id', ids);
  const estimatesOf = lookUpBy(db, titipanEstimates, 'order_id', ids);

  return states.flatMap((state): TitipanRow[] => {
    const order = orderOf(state.id);
    // A state whose order isn't found gives no row, so the result can be shorter than the states
    // handed in.
    if (!order) return [];
    const bill = isOpen(order) ? billOf(order) : undefined;
    const figures = bill?.figures ?? order;
    const money = moneyOf(order.id);
    // Money given back counts as a negative amount, so this sum can fall below zero; the row shows
    // 0 then.
    const cash = addAmounts(money.filter(({ method }) => method === 'cash').map(({ amount }) => amount));
    const { paid, awaited, owes } = standWith(order, state, {
      total: figures.grand_total,
      money,
      back: backOf(order.id),
      now: about.now,
    });
    const refunded = refundedSince(order, state, money);
    // Cut off at zero debt by debt, so that one paid beyond its amount doesn't hide another. Debts
    // of 50,000 with 20,000 paid and 10,000 with 12,000 paid leave 30,000.
    const onAccount = addAmounts(
      debtsOf(order.id).map(({ amount_minor, paid_minor }) => Math.max(0, amount_minor - paid_minor)),
    );
    const issues = issuesOf(order.id);
    // For each line the setting kept with the order goes first, then the line's own flag, then
    // true. One line without tax in its price makes it false for the order, and an order without
    // lines counts as true.
    const holdsTax = linesOf(order.id).every(
      ({ item_id, open_tax_inclusive: isOpenHeld }) =>
        order.charges?.items?.[item_id]?.tax_inclusive ?? isOpenHeld ?? true,
    );
    const rates = ratesOf(order, bill);
    // Stays undefined for orders that aren't open, whose lines then carry no discounts or charges
    // of their own.
    const chargedAs = bill && chargesOfLines(bill, usualCharges({ ...rates, prices_hold_tax: holdsTax }));
    // The lookup gives an order's estimates as a list, of which the last one is shown, whatever
    // its state.
    const estimate = estimatesOf(order.id).at(-1);
    // A voided order shows a grand total of 0, while its bill keeps the figures. The balance is
    // what is owed on an open order; afterwards it is 0 unless the order was left short, and then
    // not below 0. Amounts such as refunds, debts and awaited money are left out when there are
    // none, so readers must take a missing field as zero. Lines that no longer stand are dropped
    // before sets are joined, and preorder lines aren't joined by their parent.
    return [
      {
        order_id: order.id,
        outlet_id: order.outlet_id,
        nota_prefix: state.nota_prefix,
        nota_letter: state.nota_letter ?? '',
        nota_seq: state.nota_seq ?? 0,
        nota_number: state.nota_number,
        nota_duplicate: state.nota_duplicate,
        device_id: state.device_id,
        customer_id: order.customer_id,
        customer_name: order.customer_name ?? '',
        customer_phone_e164: state.customer_phone,
        ...agreedOf(state),
        bags_collected: state.bags_collected,
        status: state.status,
        people: state.people,
        created_at: state.created_at,
        status_changed_at: state.status_changed_at,
        updated_at: state.updated_at,
        final_notice_sent_at: state.final_notice_sent_at,
        ...rates,
        prices_hold_tax: holdsTax,
        cancel_fee_kind: state.cancel_fee_kind,
        cancel_fee_value: state.cancel_fee_value,
        unclaimed_days: state.unclaimed_days,
        // Its figures say what it would have cost.
        grand_total_minor: order.status === 'voided' ? 0 : figures.grand_total,
        paid_minor: Math.max(0, paid),
        ...(onAccount > 0 && order.status === 'closed' && { on_account_minor: onAccount }),
        ...(refunded > 0 && { refunded_minor: refunded }),
        balance_minor: isOpen(order) ? owes : state.left_short ? Math.max(0, owes) : 0,
        paid_cash_minor: Math.max(0, cash),
        ...(awaited > 0 && { awaited_minor: awaited }),
        overpaid_kept_minor: state.overpaid_kept_minor,
        overpaid_returned_at: state.overpaid_returned_at,
        bill: {
          subtotal: figures.subtotal,
          tax_total: figures.tax_total,
          discount_total: figures.discount_total,
          service_charge_total: figures.service_charge_total,
          rounding_adjustment: figures.rounding_adjustment,
          grand_total: figures.grand_total,
          ...(state.compensation_minor > 0 && { compensation_total: state.compensation_minor }),
          ...(bill && typedOff(order, bill)),
        },
        lines: setsAsOne(
          linesOf(order.id)
            .filter(isStanding)
            .map((line) => ({
              line: {
                ...lineView(line),
                ...chargedAs?.(line),
                ...onceOf(linesOf(order.id), line),
                // Of what was ordered, whoever hands it over says which it is.
                ...(state.kind !== 'preorder' && line.serial_nos?.length && { serial_nos: line.serial_nos }),
              },
              id: line.id,
              setId: state.kind === 'preorder' ? null : line.parent_order_item_id,
            })),
        ),
        ...(issues.length > 0 && {
          issues: issues.map(({ id, kind, note, compensation_minor, created_at }) => ({
            id,
            kind,
            note,
            compensation_minor,
            created_at,
          })),
        }),
        ...(estimate && { estimate: estimateOf(estimate, about) }),
      },
    ];
  });
}

/**
 * Gets the whole order, lines that no longer stand included, because orderedOnce compares the line
 * with them.
 */
function onceOf(order: readonly OrderItemRow[], line: OrderItemRow): Partial<TitipanLine> {
  const once = orderedOnce(order, line);
  return once.length > 0 ? { once } : {};
}

/** What went back for goods that had been fetched. */
const refundedSince = (
  { closed_at }: OrderRow,
  { status }: TitipanStateRow,
  money: readonly PaymentRow[],
): number =>
  -addAmounts(
    money.map(({ amount, returns_payment_id, processed_at }) =>
      status === 'collected' && returns_payment_id && closed_at && processed_at > closed_at ? amount : 0,
    ),
  );

/** What people took off the whole order, apart from what was made good. */
function typedOff({ declared, made_good_minor = 0 }: OrderRow, { off }: OpenBill) {
  // The manual discount includes what was made good, so that is subtracted: 15,000 off with 5,000
  // made good leaves 10,000 typed by people. A result of 0 or less isn't shown.
  const typed_off = (off.manualDiscount ?? 0) - made_good_minor;
  // A declared total overrides the rule, so the rule is passed on only where no such total was
  // set.
  const off_rule = declared?.discount_total === undefined ? declared?.manual_discount_rule : undefined;
  return { ...(typed_off > 0 && { typed_off }), ...(off_rule && { off_rule }) };
}

/** What each line has off by itself, and what is charged on it where that isn't as usual. */
function chargesOfLines({ priced: { facts, context }, off }: OpenBill, usual: LineCharges) {
  // Compared as text, so the charges built below must list their properties in the same order as
  // usualCharges does, and the taxes too. Otherwise ordinary lines would be shown as exceptions.
  const asUsual = JSON.stringify(usual);
  const factOf = new Map(facts.map((fact) => [fact.id, fact]));
  return ({ id, is_later }: OrderItemRow): Partial<TitipanLine> => {
    const fact = factOf.get(id);
    if (!fact) return {};
    // Adds the line's own discount and its share of promotions: 5,000 and 2,000 give 7,000.
    const off_minor = lineDiscountGross(fact) + (off.promoDiscountById?.get(id) ?? 0);
    // A line without tax rules has an empty list. Where the bill has no service charge options,
    // the line counts as one that bears service, so that it isn't marked as different for that
    // reason.
    const charges = {
      taxes: (context.rulesForLine(fact) ?? []).map(({ tax_code }) => tax_code),
      held: context.inclusiveForLine(fact),
      service: context.serviceChargeOpts?.appliesToLine(fact) ?? true,
    };
    return {
      ...(off_minor > 0 && { off_minor }),
      ...(is_later && { is_later }),
      ...(JSON.stringify(charges) !== asUsual && { charges }),
    };
  };
}

/** What was charged on the day on which the order was taken in. */
function ratesOf({ charges, fulfillment_type = 'pickup' }: OrderRow, bill: OpenBill | undefined) {
  // An order without kept charges falls back to an empty outlet and no cash rounding. Present
  // outlet settings aren't consulted, so changing them leaves these rates alone.
  const { outlet = {}, cash_rounding_step = 0, cash_rounding_direction } = charges ?? {};
  // A missing list of exempt order types exempts nothing. One that names 'pickup' sets this rate
  // to 0 for a pickup order, and for an order without a type, which counts as pickup.
  const hasPb1 = !outlet.pb1_off_order_types?.includes(fulfillment_type);
  const hasService = !outlet.service_off_order_types?.includes(fulfillment_type);
  const pb1_bp = hasPb1 ? percentBp(outlet.pb1_rate) : 0;
  // The outlet's own step wins and rounds to the nearest. If it is 0, the cash step applies with
  // its own direction: own 0 and cash 500 give 500, own 100 and cash 500 give 100.
  const own = OUTLET_ROUNDING_STEP[outlet.rounding_strategy ?? 'none'];
  return {
    ppn_bp: percentBp(outlet.ppn_rate),
    pb1_bp,
    ppn_bm_bp: percentBp(outlet.ppn_bm_rate),
    service_charge_bp: hasService ? percentBp(outlet.default_service_charge_pct) : 0,
    stacked_pb1_bp: outlet.tax_stacking_mode === 'stacked' ? pb1_bp : 0,
    ppn_on_service_charge:
      outlet.ppn_on_service_charge ?? bill?.priced.context.serviceChargeOpts?.ppnOnService ?? null,
    rounding_step: own || cash_rounding_step,
    rounding_direction: own ? 'nearest' : cash_rounding_direction,
  };
}

/**
 * Reads items, sizes and options once for the lines handed in and returns a function that works
 * from those lookups. Give it only lines from that list.
 */
function lineViews(db: Db, lines: readonly OrderItemRow[]): (line: OrderItemRow) => TitipanLine {
  const itemOf = lookUp(db, items, lines, ({ item_id }) => item_id);
  const sizeOf = lookUp(db, itemVariants, lines, ({ item_variant_id }) => item_variant_id);
  const optionOf = lookUp(db, modifiers, lines, ({ modifier_ids = [] }) => modifier_ids);
  return (line) => {
    const item = itemOf(line.item_id || null);
    const size = sizeOf(line.item_variant_id)?.name_localized;
    // An option that is no longer found, or has no name, is left out without failing the row.
    const options = (line.modifier_ids ?? []).flatMap((id): Names[] => {
      const name = optionOf(id)?.name_localized;
      return name ? [name] : [];
    });
    const price = grossOf(line);
    // An item's present name goes before the one stored on the line, which serves when the item
    // isn't found. Charged grams fall back to the measured ones and then to null. A revenue class
    // typed on the line beats the item's.
    return {
      id: line.id,
      item_id: line.item_id,
      ...(line.item_variant_id && { variant_id: line.item_variant_id }),
      name: item ? namesWithSize(item.name_localized, size) : line.name,
      quantity: quantityText(line.quantity),
      measured_grams: line.measured_grams ?? null,
      charged_grams: line.charged_grams ?? line.measured_grams ?? null,
      ...(line.bag_grams && { bag_grams: line.bag_grams }),
      price_minor: price,
      unit_price_minor: line.unit_price_minor,
      line_subtotal: line.line_subtotal,
      ...(options.length > 0 && { options }),
      revenue_class: line.open_revenue_class ?? (item?.kind === 'service' ? 'service' : item?.revenue_class),
      ...(line.paket_use && { uses_session: true }),
      ...(line.note && { note: line.note }),
    };
  };
}

/**
 * Texts by locale, as items, sizes and options keep them.
 */
type Names = Record<string, string>;
