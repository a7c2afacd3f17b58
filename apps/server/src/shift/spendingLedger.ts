/*
 * Builds the pages of the spending ledger, newest line first, out of till movements, expenses and
 * staff payouts. One SQL query finds just the kind, id, outlet and instant of each line and does
 * the ordering and paging; entriesOf then loads the rows behind a page and brings them into one
 * shape. A void on a later business day is a line of its own with a negative amount, so the day on
 * which the money was written down keeps its figure. The SQL and entriesOf both compare business
 * days for this and have to agree on where a day ends.
 */
import {
  addDays,
  businessDayShiftMs,
  businessDayStart,
  businessToday,
  outletClock,
} from '@meradin/domain/schedule/businessDay';
import { isUnclearPayOut } from '@meradin/domain/shift/payOuts';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { PengeluaranEntry, PengeluaranPage } from '@meradin/wire/shift/spending';
import { payOutsBehind } from '../books/payOutsBehind.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { photographed } from '../payment/receiptPhotos.ts';
import { staffPayouts } from '../service/commissionRows.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { expenseCategories } from './expenseCategories.ts';
import { expenses } from './expenses.ts';
import { namesIn } from './namesIn.ts';
import { changesOf } from './purposeChanges.ts';
import { earlierPurposes } from './purposes.ts';
import { shifts, tillMovements } from './shiftRows.ts';

/**
 * Both from and to are business days, and to is included.
 */
export interface SpendingSpan {
  outlets: readonly Outlet[];
  from: string;
  to: string;
}

/**
 * The id alone doesn't name a line: a voided pay-out can appear as till and as till_void, and a
 * staff payout as commission and as tips. The instant depends on the kind: when it was written,
 * paid or voided.
 */
interface Found {
  kind: PengeluaranEntry['kind'];
  id: string;
  outlet_id: string;
  at: string;
}

/**
 * Outlets come in as JSON with bounds of their own, since the same business day can begin at
 * another instant for each. The column day is a modifier for SQLite's DATE, which shifts an
 * instant before the date is cut off.
 */
const PLACES = `places AS (
  SELECT value ->> 'id' AS id, value ->> 'from' AS from_at, value ->> 'to' AS to_at, value ->> 'day' AS day
  FROM json_each(:places)
)`;

/**
 * What was taken back on the day on which it was written down has never been, and needs no line that says so. Nor does what
 * was paid for a delivery that never came.
 */
const FOUND = `found AS (
  SELECT 'till' AS kind, m.id, s.outlet_id, m.created_at AS at
  FROM places JOIN shifts s ON s.outlet_id = places.id JOIN till_movements m ON m.shift_id = s.id
  WHERE m.type = 'pay_out' AND m.created_at >= from_at AND m.created_at < to_at
    AND (m.amount <> 0 OR m.voided_at IS NOT NULL)
  UNION ALL
  SELECT 'till_void', m.id, s.outlet_id, m.voided_at
  FROM places JOIN shifts s ON s.outlet_id = places.id JOIN till_movements m ON m.shift_id = s.id
  WHERE m.voided_at >= from_at AND m.voided_at < to_at AND DATE(m.voided_at, day) > DATE(m.created_at, day)
  UNION ALL
  SELECT 'till_rest', m.id, s.outlet_id, m.created_at
  FROM places JOIN shifts s ON s.outlet_id = places.id JOIN till_movements m ON m.shift_id = s.id
  WHERE m.type = 'pay_in' AND m.purpose ->> '$.kind' IS NULL AND m.voided_at IS NULL
    AND m.created_at >= from_at AND m.created_at < to_at
  UNION ALL
  SELECT 'expense', e.id, e.outlet_id, e.paid_at FROM places JOIN expenses e ON e.outlet_id = places.id
  WHERE e.paid_at >= from_at AND e.paid_at < to_at AND e.amount_minor <> 0
  UNION ALL
  SELECT 'expense_void', e.id, e.outlet_id, e.voided_at FROM places JOIN expenses e ON e.outlet_id = places.id
  WHERE e.voided_at >= from_at AND e.voided_at < to_at AND DATE(e.voided_at, day) > DATE(e.created_at, day)
  UNION ALL
  SELECT part.value, p.id, p.outlet_id, p.paid_at FROM places JOIN staff_payouts p ON p.outlet_id = places.id
    JOIN json_each('["staff_commission", "staff_tips"]') part
  WHERE p.paid_at >= from_at AND p.paid_at < to_at
    AND IIF(part.value = 'staff_tips', p.tips_minor, p.commission_minor) > 0
)`;

/** The cursor names the last line that was given, so that new ones repeat none. */
export function spendingPage(
  db: Db,
  span: SpendingSpan,
  { limit, cursor, now }: { limit: number; cursor: string | undefined; now: string },
): PengeluaranPage {
  // Without a cursor the search starts at '9', which as text sorts after timestamps whose year
  // begins with 1 or 2, so the newest line comes first. A cursor with fewer than three parts
  // leaves id empty and is refused.
  const [at = '', kind = '', id = ''] = cursor?.split(' ') ?? ['9'];
  if (cursor && !id) refuse(422, 'cursor_invalid');
  // The three values are compared in the order in which they are sorted, so lines of the same
  // instant are neither lost nor repeated between pages. One row more than asked for is read: with
  // a limit of 500, a 501st row says that there is another page, and exactly 500 end the list.
  const found = db.select<Found>(
    `WITH ${PLACES}, ${FOUND} SELECT * FROM found
    WHERE (at, kind, id) < (:at, :kind, :id) ORDER BY at DESC, kind DESC, id DESC LIMIT :limit`,
    { places: placesOf(span), at, kind, id, limit: limit + 1 },
  );
  const page = found.slice(0, limit);
  // Taken from the rows found, not from the entries: entriesOf may drop some, so a page can be
  // short, or even empty, and still have a next one.
  const last = found.length > limit ? page.at(-1) : undefined;
  return {
    entries: entriesOf(db, page, now),
    ...(last && { next_cursor: `${last.at} ${last.kind} ${last.id}` }),
  };
}

const placesOf = ({ outlets, from, to }: SpendingSpan): string =>
  JSON.stringify(
    outlets.map((outlet) => {
      // The upper bound is the start of the day after to and is itself excluded, so equal from and
      // to give one whole business day. A shift of 3,600,000 ms becomes "3600 seconds".
      const clock = outletClock(outlet);
      return {
        id: outlet.id,
        from: businessDayStart(from, clock).toISOString(),
        to: businessDayStart(addDays(to, 1), clock).toISOString(),
        day: `${businessDayShiftMs(clock) / 1000} seconds`,
      };
    }),
  );

function entriesOf(db: Db, found: readonly Found[], now: string): PengeluaranEntry[] {
  const withPhoto = photographed(db, found);
  const nameOf = namesIn(db);
  const earlierOf = earlierPurposes(db, now);
  const shiftEnds = new Map<string, string | null>();
  const endOf = (shiftId: string) => {
    // An open shift has null here, and that is remembered as well; hence has() and not a test of
    // the value.
    if (!shiftEnds.has(shiftId)) shiftEnds.set(shiftId, db.get(shifts, shiftId).closed_at);
    return shiftEnds.get(shiftId)!;
  };
  const clocks = new Map<string, ReturnType<typeof outletClock>>();
  const dayAt = (outletId: string, at: string) => {
    const clock = clocks.get(outletId) ?? outletClock(db.get(outlets, outletId));
    clocks.set(outletId, clock);
    return businessToday(Date.parse(at), clock);
  };

  const behind = payOutBehind(db, found);
  return found.flatMap(({ kind, id, outlet_id, at }) => {
    const isRest = kind === 'till_rest';
    // Any other cash that came in was never spent.
    const taken = isRest ? behind(id) : undefined;
    if (isRest && !taken) return [];
    const isStaff = kind === 'staff_commission' || kind === 'staff_tips';
    // These are the kinds whose id belongs to a till movement: till, till_void and till_rest.
    const isTill = !isStaff && kind !== 'expense' && kind !== 'expense_void';
    const spent = isTill
      ? paidOut(db.get(tillMovements, id))
      : isStaff
        ? paidToStaff(db, id, kind)
        : spentElsewhere(db.get(expenses, id));
    // A rest takes its purpose and bucket from the pay-out it came back from, but keeps its own
    // amount, note and actor.
    const said = taken ? paidOut(taken) : spent;
    const { voided_at, voided_by_user_id, void_reason, shift_id } = spent;
    const day = dayAt(outlet_id, at);
    // An expense can be paid on one day and written down on another, and only then does the entry
    // get written_at. Till lines have no such gap.
    const writtenOn = isTill ? day : dayAt(outlet_id, spent.created_at);
    const takesBack = isRest || kind === 'till_void' || kind === 'expense_void';
    const earlier =
      kind === 'till' || kind === 'till_void'
        ? earlierOf({ type: 'pay_out', reason: spent.note, ...spent })
        : undefined;
    // A pay-out of 50.000 voided on the next business day gives two lines that count, 50.000 and
    // -50.000. Voided on the same day it gives one line that doesn't count, and no line takes it
    // back. A voided staff payout doesn't count whatever the day, as there is no kind of line that
    // would take it back.
    return {
      kind,
      entry_id: id,
      at,
      day,
      amount_minor: takesBack ? -spent.amount : spent.amount,
      ...(writtenOn !== day && { written_at: spent.created_at }),
      counts: takesBack || !voided_at || (!isStaff && dayAt(outlet_id, voided_at) > writtenOn),
      // What it was taken for may still be unclear, but is asked only once.
      bucket: isRest && said.bucket === 'uncategorised' ? 'expense' : said.bucket,
      note: spent.note,
      money_source: spent.money_source,
      purpose: said.purpose,
      seq: spent.seq,
      actor_name: nameOf(spent.actor_user_id),
      shift_id,
      shift_closed_at: shift_id && endOf(shift_id),
      voided: Boolean(voided_at),
      ...(voided_at && { voided_at, voided_by_name: nameOf(voided_by_user_id), void_reason }),
      has_receipt_photo: withPhoto.has(id),
      client_event_id: spent.client_event_id,
      ...(spent.is_unproven && { is_unproven: true }),
      ...(earlier && { earlier }),
      ...(spent.seq > 0 && { changes: changesOf(db, id, nameOf) }),
    };
  });
}

/** Whose rest came back into the drawer, by the id of what was paid in. */
function payOutBehind(db: Db, found: readonly Found[]) {
  // All rests of the page are looked up together. The function returned takes only ids of
  // till_rest lines from this page, since others have no entry in the map.
  const paidIn = new Map(
    found
      .filter(({ kind }) => kind === 'till_rest')
      .map(({ id, outlet_id, at }) => {
        const { amount, reason: description } = db.get(tillMovements, id);
        return [id, { outlet_id, at, amount, description }];
      }),
  );
  const behind = payOutsBehind(db, [...paidIn.values()]);
  return (id: string) => {
    // The whole movement is loaded because paidOut needs its purpose. Without a pay-out behind it,
    // the caller leaves the line out.
    const payOut = behind(paidIn.get(id)!);
    return payOut && db.get(tillMovements, payOut.id);
  };
}

function paidOut(movement: RowOf<typeof tillMovements>) {
  const { purpose, reason: note, seq = 0 } = movement;
  // What never happened stays what it was said to be.
  const bucket: PengeluaranEntry['bucket'] = isUnclearPayOut({ ...movement, voided_at: undefined })
    ? 'uncategorised'
    : purpose?.kind === 'expense'
      ? 'expense'
      : 'not_expense';
  return { ...movement, note, seq, bucket, money_source: 'drawer' as const };
}

function paidToStaff(db: Db, id: string, kind: 'staff_commission' | 'staff_tips') {
  // One payout of 60.000 commission and 15.000 tips gives two lines with the same id, and the kind
  // picks the amount and the category.
  const payout = db.get(staffPayouts, id);
  const [amount, category] =
    kind === 'staff_tips' ? [payout.tips_minor, 'tip'] : [payout.commission_minor, 'gaji'];
  // The list of categories has to keep the keys 'tip' and 'gaji'; without them this throws.
  const category_id = expenseCategories.find(({ key }) => key === category)!.id;
  // With paid_at standing in for created_at, the day of writing equals the day of payment, so no
  // written_at is given. A seq of 0 means that no changes are looked up.
  return {
    ...payout,
    amount,
    note: db.get(serviceStaff, payout.service_staff_id).name,
    purpose: { kind: 'expense' as const, category_id },
    bucket: 'expense' as const,
    money_source: payout.source === 'drawer' ? ('drawer' as const) : ('cash_outside' as const),
    created_at: payout.paid_at,
    seq: 0,
    is_unproven: false,
    client_event_id: undefined,
  };
}

function spentElsewhere(expense: RowOf<typeof expenses>) {
  const { payment_source: money_source, amount_minor: amount, category_id, supplier_invoice_id } = expense;
  // An invoice wins over a category. An expense with neither is still an expense, just without a
  // category_id.
  const purpose = supplier_invoice_id
    ? { kind: 'supplier_payment' as const, supplier_invoice_id }
    : { kind: 'expense' as const, ...(category_id && { category_id }) };
  const bucket: PengeluaranEntry['bucket'] = supplier_invoice_id ? 'not_expense' : 'expense';
  return { ...expense, amount, money_source, purpose, bucket, seq: 0, is_unproven: false };
}
