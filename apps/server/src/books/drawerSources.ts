import { explainsDifference, rightFloat } from '@meradin/domain/shift/openingFloat';
import type { Db } from '../core/store/store.ts';
import { leftInDrawer } from '../shift/priorShift.ts';
import { isCounted, openedBefore, type ShiftRow, shifts } from '../shift/shiftRows.ts';
import { type Happened, rows, type Source, selectPlaces, spending } from './happened.ts';
import { CORRECTED, movedBefore } from './movedBefore.ts';
import { PAY_OUTS, payOutsBehind } from './payOutsBehind.ts';

const payOuts: Source = {
  type: 'pay_out',
  events: ['spent', 'supplier', 'transfer', 'moved'],
  read: rows(spending(PAY_OUTS)),
};

/**
 * Without a purpose it comes from the safe. With the note of an earlier pay-out it is what was left of that one, and
 * makes it smaller.
 */
const payIns: Source = {
  type: 'pay_in',
  events: ['spent', 'supplier', 'moved', 'drawer'],
  read: (db, span) => {
    const found = selectPlaces<PaidIn>(
      db,
      span,
      `SELECT DATE(m.created_at, places.day) AS day, places.id AS outlet_id, m.created_at AS at,
        m.reason AS description, m.amount, m.purpose ->> '$.kind' AS kind,
        s.opened_at = (SELECT MIN(opened_at) FROM shifts) AS is_first
      FROM places JOIN shifts s ON s.outlet_id = places.id JOIN till_movements m ON m.shift_id = s.id
      WHERE m.type = 'pay_in' AND m.voided_at IS NULL AND m.created_at >= places.from_at AND m.created_at < places.to_at`,
    );
    const paidOutFor = payOutsBehind(
      db,
      found.filter(({ kind }) => !kind),
    );
    return found.map(({ kind, is_first, at, ...about }): Happened => {
      // The owner's first float may lie in two drawers.
      if (kind === 'opening_float' && is_first) return { ...about, event: 'drawer.first_float' };
      // For goods that went back to them.
      if (kind === 'supplier_payment')
        return { ...about, event: 'supplier.paid', money: 'drawer', amount: -about.amount };
      if (kind) return { ...about, event: `moved.${kind}`, money: 'drawer' };
      const earlier = paidOutFor({ ...about, at });
      if (earlier) return { ...about, event: earlier.event, money: 'drawer', amount: -about.amount };
      return { ...about, event: 'moved.in', money: 'drawer' };
    });
  },
};

interface PaidIn {
  day: string;
  outlet_id: string;
  at: string;
  description: string;
  amount: number;
  kind: 'staff_advance_repayment' | 'owner_capital' | 'opening_float' | 'supplier_payment' | null;
  is_first: number;
}

const drops: Source = {
  type: 'till_drop',
  events: ['moved'],
  read: rows(`
    SELECT DATE(m.created_at, places.day) AS day, places.id AS outlet_id, m.reason AS description,
      'moved.drop' AS event, 'drawer' AS money, m.amount
    FROM places JOIN shifts s ON s.outlet_id = places.id JOIN till_movements m ON m.shift_id = s.id
    WHERE m.type = 'drop' AND m.voided_at IS NULL AND m.created_at >= places.from_at AND m.created_at < places.to_at`),
};

/** What was found in a drawer. Nobody says how much of a shift without a count was there: as much as should be. */
const FOUND = 'IIF(counted_cash IS NULL OR cash_count_skipped, expected_cash, counted_cash)';

/** The very first float is the owner's; later ones are what the last count left, or come from the safe as far as it has money. */
const floats: Source = {
  type: 'till_opened',
  events: ['drawer'],
  read: (db, span) => {
    const { opening } = movedBefore(db, span);
    return selectPlaces<Happened & { id: string; rest: string | null }>(
      db,
      span,
      `SELECT id, DATE(opened_at, day) AS day, outlet_id, rest, opening_float - COALESCE(before, 0) AS amount,
        CASE WHEN opened_at = (SELECT MIN(opened_at) FROM shifts) THEN 'drawer.first_float'
          ELSE 'drawer.float' END AS event
      FROM (
        SELECT places.day, places.from_at, places.to_at, s.*, LAG(${FOUND}) OVER (
          PARTITION BY s.outlet_id ORDER BY s.opened_at) AS before
        FROM places JOIN shifts s ON s.outlet_id = places.id
      ) WHERE opened_at >= from_at AND opened_at < to_at`,
    ).flatMap(({ id, rest, ...float }): Happened[] => {
      const found = float.amount - (opening.get(id) ?? 0);
      // Nobody knows of anything taken, so what was there at the very first may have been something else.
      const isUntouched = found !== 0 && (rest === 'there' || rest === 'missing');
      const before = isUntouched ? openedBefore(db, db.get(shifts, id)) : undefined;
      const slip = before && !isCounted(before) ? mistypedAtFirst(db, before, found) : NO_SLIP;
      const first = slip.amount;
      const amount = found - first;
      // Nobody has taken it to the safe, so it is missing. Or it had never been there, or all the time.
      const isMissing = amount < 0 && (rest === 'missing' || rest === 'there');
      const isShort = float.event === 'drawer.float' && (isMissing || rest === 'miscounted');
      return [
        { ...float, event: slip.event, amount: first },
        isShort ? { ...float, event: 'drawer.float_short', amount: -amount } : { ...float, amount },
      ];
    });
  },
};

interface Slip {
  event: 'drawer.first_float' | 'drawer.float';
  amount: number;
}
const NO_SLIP: Slip = { event: 'drawer.float', amount: 0 };

/**
 * A new shop has nothing to compare its first float with, nor have older tills, or whoever goes on after two drawers. Had nobody
 * counted since, and all went on with what should be there, the first one who looks finds out by how much it was mistyped:
 * that is the owner's, or had never left the safe, and is neither earned nor lost.
 */
function mistypedAtFirst(db: Db, looked: ShiftRow, difference: number): Slip {
  let shift = looked;
  let event: Slip['event'] = 'drawer.first_float';
  for (let before = openedBefore(db, shift); before; before = openedBefore(db, shift)) {
    if (isCounted(before)) return NO_SLIP;
    if (shift.opening_float !== before.expected_cash) {
      // Where nothing was typed, `neverLeft` knows how much that was short of.
      if (shift.opening_float === 0 && leftInDrawer(db, before) !== null) return NO_SLIP;
      event = 'drawer.float';
      break;
    }
    shift = before;
  }
  const { opening_float: opening } = shift;
  // Cash that a first count finds may be of a sale that nobody wrote down: whoever closes is asked what it is.
  if (opening === 0 && shift === looked) return NO_SLIP;
  return { event, amount: (rightFloat({ opening, before: null, difference }) ?? opening) - opening };
}

/** What was counted wrongly was found by the next one who looked. */
function miscountedBy(db: Db, { outlet_id, opened_at, counted_cash }: ShiftRow): number {
  const after = 'outlet_id = :outlet_id AND opened_at > :opened_at ORDER BY opened_at LIMIT 1';
  const [next] = db.where(shifts, after, { outlet_id, opened_at });
  return next?.rest === 'miscounted' ? (counted_cash ?? 0) - next.opening_float : 0;
}

/**
 * Money that floats were short of, and that had never left the drawer: a count finds it `over`. Where nobody had counted
 * before, nor said where it went, the safe gives back as much as that; else only what explains the count.
 */
function neverLeft(db: Db, counted: ShiftRow, over: number): number {
  let [unsaid, all] = [0, 0];
  for (let shift = counted; ; ) {
    const before = openedBefore(db, shift);
    if (!before) break;
    const wasCounted = isCounted(before);
    const short = ((wasCounted ? before.counted_cash : before.expected_cash) ?? 0) - shift.opening_float;
    if (!shift.rest || shift.rest === 'taken') all += short;
    if (!shift.rest && !wasCounted) unsaid += short;
    if (wasCounted) break;
    shift = before;
  }
  return explainsDifference(all, over) ? over : Math.max(0, Math.min(unsaid, over));
}

/** What arrived after a count, and had moved before it, explains what that count had found too much or too little. */
const variances: Source = {
  type: 'cash_variance',
  events: ['drawer'],
  read: (db, span) => {
    const { count } = movedBefore(db, span);
    return selectPlaces<Omit<Happened, 'event'> & { id: string }>(
      db,
      span,
      `SELECT s.id, DATE(s.closed_at, places.day) AS day, places.id AS outlet_id, s.notes AS description,
        expected_cash - ${FOUND} + (SELECT COALESCE(SUM(amount), 0) FROM (${CORRECTED}) WHERE shift_id = s.id) AS amount
      FROM places JOIN shifts s ON s.outlet_id = places.id
      WHERE s.closed_at >= places.from_at AND s.closed_at < places.to_at`,
    ).flatMap(({ id, ...about }): Happened[] => {
      const found = about.amount + (count.get(id) ?? 0);
      if (found === 0) return [];
      const shift = db.get(shifts, id);
      const over = -found - miscountedBy(db, shift);
      const { event, amount: first } = mistypedAtFirst(db, shift, over);
      const back = neverLeft(db, shift, over - first);
      return [
        { ...about, event, amount: first },
        { ...about, event: 'drawer.short', amount: found + first + back },
        { ...about, event: 'drawer.float', amount: back },
      ];
    });
  },
};

/** What terminals and wallets had at the close, beside what the till had taken by them. */
const takings: Source = {
  type: 'cash_variance',
  events: ['takings'],
  read: rows(`
    SELECT DATE(s.closed_at, places.day) AS day, places.id AS outlet_id, s.notes AS description,
      'takings.short' AS event, COALESCE(taken.value, 0) - counted.value - (
        SELECT COALESCE(SUM(amount), 0) FROM mistaken_payments
        WHERE shift_id = s.id AND method = counted.key) AS amount
    FROM places JOIN shifts s ON s.outlet_id = places.id
      JOIN json_each(s.noncash_counts) counted
      LEFT JOIN json_each(s.figures, '$.payment_breakdown') taken ON taken.key = counted.key
    WHERE s.closed_at >= places.from_at AND s.closed_at < places.to_at`),
};

/** Cash that came into a drawer or left it without a sale, and what each count found. */
export const drawerSources: readonly Source[] = [payOuts, payIns, drops, floats, variances, takings];
