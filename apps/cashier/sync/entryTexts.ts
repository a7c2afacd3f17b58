/*
 * Turns a queued outbox entry into what a cashier reads about it: a title and an amount of money.
 * The title joins a label, taken from the kind or from the type of till movement, with a subject,
 * taken from the caller's unit code or else from the entry's own fields. The amount is picked by
 * kind and goes through one check for finite numbers, so a value that is missing gives null and
 * not NaN. Nothing here changes an entry.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { BillLine, Tender } from '@meradin/wire/bills/bills';
import { peekBooking } from '../api/booking/bookings';
import { getPairing } from '../api/device/pairing';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { tendersOf } from '../api/outbox/queue/tendersOf';
import type { Translate } from '../i18n/translate';

export const kindLabel = ({ kind }: Pick<OutboxEntry, 'kind'>, t: Translate): string => {
  const key = `sync.kind.${kind}`;
  // This relies on t giving back the key itself when the dictionary has no text for it.
  const text = t(key);
  // A newer version may have stored kinds that this one doesn't know.
  return text === key ? t('sync.kindUnknown') : text;
};

/** What a person calls it at the drawer. */
const MOVEMENTS: Record<string, string> = {
  pay_in: 'phone.shift.action.cashIn',
  pay_out: 'phone.shift.action.cashOut',
  drop: 'phone.shift.row.drop',
  no_sale: 'phone.shift.row.noSale',
};

const labelOf = (entry: OutboxEntry, t: Translate): string => {
  // False for other kinds and undefined for a movement type that the table lacks; both fall back
  // to the name of the kind.
  const movement = entry.kind === 'tillMovement' && MOVEMENTS[entry.movementType];
  return movement ? t(movement) : kindLabel(entry, t);
};

/** What the write was about, as the person who made it would say: "Pengeluaran · Es batu". */
export function entryTitle(
  entry: OutboxEntry,
  t: Translate,
  unitCode: (entry: OutboxEntry) => string | null = () => null,
): string {
  // With || an empty code or subject counts as none, so a title doesn't end in a bare separator.
  const about = unitCode(entry) || aboutOf(entry);
  return about ? `${labelOf(entry, t)} · ${about}` : labelOf(entry, t);
}

function aboutOf(entry: OutboxEntry): string | undefined {
  switch (entry.kind) {
    case 'createCustomer':
      return entry.body.name;
    case 'createStaff':
      return entry.body.displayName;
    case 'attachTabCustomer':
    case 'topUp':
      return entry.customerName ?? undefined;
    case 'partialPayment':
      // Either half may be missing: "0010" without a customer stays "0010", with no space after
      // it. With neither, the title is its label alone.
      return [entry.notaNumber, entry.customerName].filter(Boolean).join(' ');
    case 'expense':
      return entry.note;
    case 'tillMovement':
      return entry.reason;
    case 'redeemVoucher':
      return entry.code;
    case 'staffPayout':
      return entry.name;
    case 'addOrderNote':
      return entry.body;
    case 'kitchenState':
    case 'cancelSentLine':
    case 'splitCancel':
      return entry.lineName;
    case 'rentalTicket':
      return entry.label;
    case 'serviceBookingCreate':
      return entry.body.contact_name;
    case 'serviceBookingPay':
    case 'serviceBookingStatus':
      // The name isn't read from the entry but looked up by its booking; when nothing is found,
      // the title is the label alone.
      return peekBooking(getPairing()?.outletId ?? '', entry.bookingId)?.contact_name;
    default:
      return entry.notaNumber;
  }
}

/** Whoever had paid more ahead than their things cost got the rest with them. */
export const handsBack = (entry: OutboxEntry): boolean =>
  entry.kind === 'titipanCollect' && (entry.body.hand_back_minor ?? 0) > 0;

/** The money that the write is about, in whole rupiah. */
export function entryAmountMinor(entry: OutboxEntry): number | null {
  switch (entry.kind) {
    case 'sale':
    case 'closeAndPay':
      // A total of 0 is kept, as ?? passes on only for null; the tenders are added up when there
      // is no usable total.
      return amountOf(entry.body.grand_total) ?? paidWith(tendersOf(entry.body));
    case 'openTab':
      return linesOf(entry.body.lines);
    case 'addLines':
      return linesOf(entry.lines);
    case 'openShift':
      return amountOf(entry.body.opening_float);
    case 'closeShift':
      // Null keeps a skipped count apart from a drawer that was counted as 0.
      return entry.cashCountSkipped ? null : amountOf(entry.countedCash);
    case 'refundOrder':
      return amountOf(entry.amount);
    case 'topUp':
      return amountOf(entry.body.payment.amount);
    case 'redeemVoucher':
      return amountOf(entry.redeemedAmountMinor);
    case 'rentalTicket':
      return amountOf(entry.price);
    case 'staffPayout':
      // If one part is missing, the sum is NaN, which amountOf turns into null instead of showing
      // half of the payout.
      return amountOf(entry.commissionMinor + entry.tipsMinor);
    case 'serviceBookingCreate':
      return amountOf(entry.body.payment?.amount);
    case 'serviceBookingPay':
      return amountOf(entry.payment.amount);
    case 'rentalOvertime':
      return amountOf(entry.charged.net + entry.charged.tax);
    case 'partialPayment':
    case 'createDebt':
    case 'tillMovement':
    case 'expense':
    case 'titipanCollect':
      return amountOf(entry.amountMinor);
    default:
      return null;
  }
}

const amountOf = (value: unknown): number | null =>
  typeof value === 'number' && Number.isFinite(value) ? value : null;

/** With their taxes and discounts. */
const linesOf = (lines: readonly Pick<BillLine, 'line_total'>[] | undefined): number | null =>
  lines?.length ? amountOf(addAmounts(lines.map(({ line_total }) => line_total))) : null;

function paidWith(tenders: readonly Tender[]): number | null {
  // Unusable amounts are left out before adding: 50,000 beside a missing one gives 50,000. With
  // none left the answer is null, not 0.
  const amounts = tenders.map(({ amount }) => amountOf(amount)).filter((amount) => amount !== null);
  return amounts.length > 0 ? amounts.reduce((sum, amount) => sum + amount, 0) : null;
}
