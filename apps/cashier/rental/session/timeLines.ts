/*
 * Prices the time of a rental session at a given second and shapes it into bill lines.
 * `priceAtStop` turns the record into a price and plain lines; `timeOnBill` takes discounts and
 * time already paid off these and adds names and details, and `timeTotal` sums the outcome.
 * `timeDue` makes the same deductions from a price the caller already holds and gives back just
 * the sum. Paid time is looked up in the cached open bills and the class name in the cached
 * config, so an answer can change with those caches while the session stays the same.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import {
  foldRentalDiscounts,
  heldDiscountLinePlans,
  RENTAL_DISCOUNT_LINE_NAME,
} from '@meradin/domain/promo/rental/heldDiscounts';
import { fixedRateOf } from '@meradin/domain/rental/bill/fixedRate';
import { detailOfLine, rentalTimeDetail } from '@meradin/domain/rental/bill/timeDetail';
import { rentalTimeLabel } from '@meradin/domain/rental/bill/timeLineLabel';
import { type RentalTimeLine, rentalTimeLines } from '@meradin/domain/rental/bill/timeLines';
import { type PaidTime, paidTimeOf, unpaidMinutes, unpaidTime } from '@meradin/domain/rental/bill/unpaidTime';
import { mirrorAuto } from '@meradin/domain/rental/session/autoChanges';
import { presentTerms } from '@meradin/domain/rental/session/presentTerms';
import { recordUntil } from '@meradin/domain/rental/session/sessionInput';
import type { RentalEventPayload } from '@meradin/domain/rental/session/sessionRecord';
import type { RentalPriceResult } from '@meradin/domain/rental/types';
import { findActiveTab } from '../../api/bills/tabsCache';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import type { QueuedTimeLine } from '../../api/rental/writes';
import { priceNow } from './reading';
import { unitCodeOf } from './unitCode';

/**
 * `stopRental` sends `deviceResult` with the stop and hands the whole object on to `timeOnBill`,
 * so that both rest on one calculation.
 */
export interface StoppedHere {
  deviceResult: RentalPriceResult;
  lines: RentalTimeLine[];
}

/** What a session owes if it ends at a second, before discounts. */
export function priceAtStop(session: RentalSession, at: number): StoppedHere {
  const { record: latest } = mirrorAuto(session, at, null);
  // Events after `at` must not count towards the price. The comparison is strict: with `at` 1000,
  // an event at 1000 stays and one at 1001 has the record cut.
  const isPast = latest.events.some((event) => event.at > at);
  const record = isPast ? recordUntil(latest, at) : latest;
  const deviceResult = priceNow({ record }, at, false);
  const lines = rentalTimeLines(deviceResult, {
    isPackage: record.mode === 'package',
    bp0: record.snapshot.pajakHiburanBp,
    inclusive: record.snapshot.pricesIncludeTax,
  });
  return { deviceResult, lines };
}

/**
 * Without a bill, or with one that isn't among the cached open bills, nothing counts as paid.
 */
const paidOf = ({ id, order_id }: Pick<RentalSession, 'id' | 'order_id'>): PaidTime[] =>
  paidTimeOf(id, (order_id && findActiveTab(order_id)?.paid_apart) || []);

/** The time as the server will put it on the bill, with what was taken off it. */
export function timeOnBill(
  session: RentalSession,
  at: number,
  { deviceResult, lines: played } = priceAtStop(session, at),
): QueuedTimeLine[] {
  // Without a config the lines still get their amounts; just the class name in the label stays
  // empty.
  const config = peekCachedRentalConfig();
  const { terms, mode, startedAt, events } = session.record;
  const { kelasId } = presentTerms(session.record);
  const paid = paidOf(session);
  // Discounts are planned on all the time played, before the paid part comes off. `timeDue` keeps
  // the same order, and the two must change together or their sums drift apart.
  const discounts = heldDiscountLinePlans(played, foldRentalDiscounts(events), deviceResult.segments);
  const { time: lines, off: reduced } = unpaidTime(played, discounts, paid);
  const rental_detail = unpaidMinutes(rentalTimeDetail(deviceResult, startedAt, at), paid);
  const name = rentalTimeLabel(
    {
      code: unitCodeOf(session.table_id),
      kelas: config?.kelas.find(({ id }) => id === kelasId)?.name ?? '',
    },
    {
      packageName: mode === 'package' ? terms.packageName : '',
      prepaidMinutes: rental_detail.prepaidMinutes,
    },
  );
  // The price is split in three: a subtotal of 50000 with service 2500 and tax 5250 adds up to
  // 57750 in `timeTotal`.
  const time = lines.map(({ kind, bp, subtotal, service, tax }) => ({
    name,
    unit_price: subtotal,
    tax_rate_fixed: fixedRateOf(bp),
    tax_amount_fixed: tax,
    time_service_minor: service,
    rental_detail: detailOfLine(rental_detail, kind),
  }));
  // Deltas are added to the sum as they stand, so a reduction has to be negative. A reason names
  // the line if the discount also has a promo; otherwise the general name is used.
  const off = reduced.map(({ bp, baseDelta, serviceDelta, taxDelta, discount }) => ({
    line_kind: 'time_adjust' as const,
    name: (discount.promoId && discount.reason) || RENTAL_DISCOUNT_LINE_NAME,
    unit_price: baseDelta,
    tax_rate_fixed: fixedRateOf(bp),
    tax_amount_fixed: taxDelta,
    time_service_minor: serviceDelta,
  }));
  return [...time, ...off];
}

/** What a price comes to once all is taken off that was promised to the guests, or that they have paid. */
export function timeDue(
  session: Pick<RentalSession, 'id' | 'order_id' | 'record'>,
  price: RentalPriceResult,
): number {
  const { record } = session;
  const held = foldRentalDiscounts(record.events);
  const paid = paidOf(session);
  // With nothing to take off, the total of the price stands and no lines need to be built.
  if (held.length + paid.length === 0) return price.timeTotal;
  const { pajakHiburanBp: bp0, pricesIncludeTax: inclusive } = record.snapshot;
  const lines = rentalTimeLines(price, { isPackage: record.mode === 'package', bp0, inclusive });
  const left = unpaidTime(lines, heldDiscountLinePlans(lines, held, price.segments), paid);
  return addAmounts([
    ...left.time.flatMap(({ subtotal, service = 0, tax }) => [subtotal, service, tax]),
    ...left.off.flatMap(({ baseDelta, serviceDelta = 0, taxDelta }) => [baseDelta, serviceDelta, taxDelta]),
  ]);
}

/** The same if this had happened by then; null where only the server can say it. */
export function timeTotalWith(
  session: RentalSession,
  at: number,
  type: string,
  payload: RentalEventPayload,
): number | null {
  const { record } = session;
  // The trial event goes into a copy of the record, so the session stays as it was. It happens at
  // `at` itself, so `priceAtStop` doesn't cut it off as a later one.
  const event = { type, at, deviceId: null, clientEventId: 'preview', payload };
  try {
    return timeTotal({ ...session, record: { ...record, events: [...record.events, event] } }, at);
  } catch {
    // Whatever fails while pricing ends here, so callers must read null as unknown, not as zero.
    return null;
  }
}

/** All that a session costs at a second, taxes included. */
export const timeTotal = (session: RentalSession, at: number): number =>
  timeOnBill(session, at).reduce(
    (sum, { unit_price, tax_amount_fixed, time_service_minor = 0 }) =>
      sum + unit_price + tax_amount_fixed + time_service_minor,
    0,
  );
