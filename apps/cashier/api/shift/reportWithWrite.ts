/*
 * Works out on the device what one write does to a shift's X report. The kind of the write picks
 * small steps that are chained: a bill adds its sales figures, its tenders add drawer cash and the
 * breakdown by method, and money paid before the sale is kept apart until a bill uses it up. No
 * step changes the report it is given; it returns a copy, or the very same object where nothing
 * changes, which shiftReports.ts compares to see whether there is something to save.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { BillFigures, Tender } from '@meradin/wire/bills/bills';
import type { XReport } from '@meradin/wire/shift/shiftReports';
import type { NewOutboxEntry } from '../outbox/queue/entry';
import { tendersOf } from '../outbox/queue/tendersOf';
import { tenderOfQueued } from '../payment/queuedTender';

/**
 * The report of a shift as it will be once the server has this write. Refunds are missing: only the server knows how
 * the money of an order went back.
 */
export function reportWithWrite(report: XReport, write: NewOutboxEntry): XReport {
  switch (write.kind) {
    case 'sale':
    case 'closeAndPay': {
      const tenders = tendersOf(write.body);
      // What the tenders leave open was paid earlier. A bill of 50,000 closed with 30,000 gives
      // 20,000 here, which the last step takes out of the money held ahead.
      const ahead = write.body.grand_total - addAmounts(tenders.map(({ amount }) => amount));
      return withAheadUsed(withTenders(withBill(report, write.body), tenders), ahead);
    }
    case 'partialPayment':
      return withUnsold(report, 'rental_dp', tenderOfQueued(write));
    case 'titipanCollect': {
      // What it has sold only the server knows: some was paid before, and the bill may have changed.
      const { hand_back, hand_back_minor = 0 } = write.body;
      // The full payment goes in first and the change comes off after it: 50,000 in cash with
      // 5,000 handed back leaves 45,000 more in the drawer. Change by another method takes no cash
      // out.
      const paid = withTenders(report, tendersOf(write.body));
      return withCashBack(paid, hand_back?.method === 'cash' ? hand_back_minor : 0);
    }
    case 'topUp':
      return withUnsold(report, 'saldo_topup', write.body.payment);
    case 'serviceBookingPay':
      return withUnsold(report, 'rental_dp', write.payment);
    // A booking may come without a payment, and then the report stays as it is.
    case 'serviceBookingCreate': {
      const payment = write.body.payment as Tender | undefined;
      return payment ? withUnsold(report, 'rental_dp', payment) : report;
    }
    case 'tillMovement':
      // A drop is no cash_out: it lowers expected_cash and is written as a negative term, so
      // 60,000 makes toSafe 60,000 less.
      if (write.movementType === 'drop') return withCashGone(report, 'toSafe', write.amountMinor);
      return withMovedCash(report, write.movementType === 'pay_in' ? write.amountMinor : -write.amountMinor);
    case 'staffPayout':
      // Without a shift the payout didn't come out of this drawer's cash.
      if (!write.shiftId) return report;
      return withPayout(report, write.commissionMinor + write.tipsMinor);
    case 'expense':
      return write.paymentSource === 'drawer' ? withMovedCash(report, -write.amountMinor) : report;
    default:
      return report;
  }
}

/**
 * Moves expected_cash alone. The other steps spread its result first and then set their own fields
 * on top.
 */
const withCash = (report: XReport, amount: number): XReport => ({
  ...report,
  expected_cash: report.expected_cash + amount,
});

/** Money that guests had paid and got back. */
export function withCashBack(report: XReport, amount: number): XReport {
  if (amount === 0) return report;
  // Three figures have to fall together. If no cash was in the breakdown yet, 5,000 given back
  // leaves it at -5,000.
  const { cash = 0 } = report.payment_breakdown;
  return {
    ...withCash(report, -amount),
    cash_sales: report.cash_sales - amount,
    payment_breakdown: { ...report.payment_breakdown, cash: cash - amount },
  };
}

/**
 * The sign picks the column: -4,000 adds 4,000 to cash_out and nothing to cash_in.
 */
const withMovedCash = (report: XReport, amount: number): XReport => ({
  ...withCash(report, amount),
  cash_in: (report.cash_in ?? 0) + Math.max(0, amount),
  cash_out: (report.cash_out ?? 0) + Math.max(0, -amount),
});

/** Neither spent nor in the drawer any more. */
const withCashGone = (report: XReport, name: string, amount: number): XReport => ({
  ...withCash(report, -amount),
  cash_terms: { ...report.cash_terms, [name]: (report.cash_terms?.[name] ?? 0) - amount },
});

/**
 * 9,000 is taken off expected_cash and the staffPayout term, but added to staff_payout_cash_minor,
 * which counts upwards.
 */
const withPayout = (report: XReport, amount: number): XReport => ({
  ...withCashGone(report, 'staffPayout', amount),
  staff_payout_cash_minor: (report.staff_payout_cash_minor ?? 0) + amount,
});

/**
 * Adds what was sold, not how it was paid; the tenders follow in a step of their own. A subtotal
 * of 28,000 with 3,000 discount raises gross_sales by 28,000 and net_sales_pretax by 25,000.
 */
function withBill(report: XReport, bill: BillFigures): XReport {
  return {
    ...report,
    gross_sales: report.gross_sales + bill.subtotal,
    discounts: report.discounts + bill.discount_total,
    net_sales_pretax: report.net_sales_pretax + bill.subtotal - bill.discount_total,
    taxes: report.taxes + bill.tax_total,
    tax_by_code: addTaxes(report.tax_by_code, bill.taxes_by_code),
    tx_count: (report.tx_count ?? 0) + 1,
    service_charges: report.service_charges + bill.service_charge_total,
    rounding: report.rounding + bill.rounding_adjustment,
    tips: report.tips + bill.tip_amount,
    delivery_fees: report.delivery_fees + (bill.delivery_fee_minor ?? 0),
    net_sales: report.net_sales + bill.grand_total,
  };
}

function addTaxes(known: BillFigures['taxes_by_code'] = {}, more: BillFigures['taxes_by_code'] = {}) {
  // A code that only one side has must survive, so the codes of both are joined and a missing
  // amount counts as 0.
  const codes = [...new Set([...Object.keys(known), ...Object.keys(more)])];
  return Object.fromEntries(codes.map((code) => [code, (known[code] ?? 0) + (more[code] ?? 0)]));
}

function withTenders(report: XReport, tenders: readonly Tender[]): XReport {
  // Tenders of zero or less are left out, or they would still raise the count of a custom method.
  const taken = tenders.filter(({ amount }) => amount > 0);
  const payment_breakdown = { ...report.payment_breakdown };
  for (const { method, amount } of taken) {
    payment_breakdown[method] = (payment_breakdown[method] ?? 0) + amount;
  }
  const cash = addAmounts(taken.filter(({ method }) => method === 'cash').map(({ amount }) => amount));
  return {
    ...withCash(report, cash),
    cash_sales: report.cash_sales + cash,
    payment_breakdown,
    custom_methods: taken.reduce(withCustomMethod, report.custom_methods),
  };
}

/** Money that is in the drawer, but has sold nothing yet. */
function withUnsold(report: XReport, kind: 'saldo_topup' | 'rental_dp', payment: Tender): XReport {
  const { cash_not_sold = {}, beside_sales = { ahead: 0, used: 0, debts: 0 } } = report;
  const taken = {
    ...withTenders(report, [payment]),
    // Top-ups have a block of their own.
    ...(kind === 'rental_dp' && {
      beside_sales: { ...beside_sales, ahead: beside_sales.ahead + payment.amount },
    }),
  };
  // cash_not_sold is about the drawer, so a payment by QRIS stops here, though a rental_dp has
  // raised ahead already.
  if (payment.method !== 'cash') return taken;
  const sum = (cash_not_sold[kind] ?? 0) + payment.amount;
  return { ...taken, cash_not_sold: { ...cash_not_sold, [kind]: sum } };
}

/** A bill is sold for which money had come before: in this shift, as far as that had any, or in an earlier one. */
function withAheadUsed(report: XReport, amount: number): XReport {
  if (amount <= 0) return report;
  const { beside_sales = { ahead: 0, used: 0, debts: 0 }, cash_not_sold = {}, ...others } = report;
  // Takes no more than this shift holds ahead; the rest goes to used. With 20,000 to settle and
  // 5,000 ahead, here is 5,000, ahead falls to 0 and used grows by 15,000.
  const here = Math.min(amount, Math.max(0, beside_sales.ahead));
  const beside = {
    ...beside_sales,
    ahead: beside_sales.ahead - here,
    used: beside_sales.used + amount - here,
  };
  // Both blocks were taken out of the report above and go back only if something is left in them,
  // so a deposit used up entirely leaves no zeros behind.
  const { rental_dp = 0, ...notSold } = cash_not_sold;
  const cash = { ...notSold, ...(rental_dp > here && { rental_dp: rental_dp - here }) };
  return {
    ...others,
    ...(Object.values(beside).some((sum) => sum !== 0) && { beside_sales: beside }),
    ...(Object.keys(cash).length > 0 && { cash_not_sold: cash }),
  };
}

/**
 * Lines are told apart by method and name together. A first 7,100 starts a line with count 1; a
 * later tender adds to it and moves it to the end.
 */
function withCustomMethod(lines: XReport['custom_methods'], tender: Tender): XReport['custom_methods'] {
  const { method: rail_method, custom_method_name: name, amount } = tender;
  if (!name) return lines;
  const isSame = (line: XReport['custom_methods'][number]) =>
    line.rail_method === rail_method && line.name === name;
  const known = lines.find(isSame) ?? { rail_method, name, gross_minor: 0, count: 0, refunded_minor: 0 };
  const line = { ...known, gross_minor: known.gross_minor + amount, count: known.count + 1 };
  return [...lines.filter((other) => !isSame(other)), line];
}
