/*
 * Answers how many points and how much stored value members hold and how both changed, by summing
 * rows of signed moves; no balance is kept anywhere here. monthOf turns a month into a time range,
 * and movedIn sums stored value within it for both saldoMonth, which sets the result against the
 * ledger, and saldoSummary. The SQL is put together from shared pieces: MOVES reads from places
 * and placed, so PLACES and PLACED must stand in the WITH clause before it, and face and paid
 * expect its alias m.
 */
import { monthPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type {
  PointsMonth,
  SaldoBalance,
  SaldoBalances,
  SaldoMonth,
  SaldoMovementRow,
  SaldoSummary,
} from '@meradin/wire/reports/customerReports';
import { ledgerOf } from '../../books/statements.ts';
import type { Db } from '../../core/store/store.ts';
import { customers } from '../../customers/rows.ts';
import { PLACES, placesOf, type SalesSpan } from '../soldWithin.ts';

const LATER_THAN_ALL = '9999-12-31';

/** Points are the whole business’s, so a month begins for all of them where it begins for the first outlet. */
function monthOf(outlets: readonly Outlet[], month: string) {
  const { from, to } = monthPeriod(`${month}-01`, LATER_THAN_ALL);
  // A single outlet gives a single row in places. pointsMonth joins its moves on time alone, so a
  // second row would count each move twice.
  const span: SalesSpan = { outlets: outlets.slice(0, 1), from, to };
  return { span, places: placesOf(span) };
}

/**
 * Reads the moves up to the end of the month in one pass: those before its start make the opening,
 * the whole makes the closing. A kind without a column of its own would enter both yet show
 * nowhere between them, so a new kind needs one.
 */
export function pointsMonth(db: Db, outlets: readonly Outlet[], month: string): PointsMonth {
  // A comparison is 1 or 0 in SQLite, so the product keeps just the points of the wanted kind
  // within the month. Kinds stored as negative numbers take a sign of -1 to be told as positive,
  // and COALESCE turns the NULL of an empty sum into 0.
  const sumOf = (kinds: string, sign = 1) =>
    `COALESCE(SUM(points * (${kinds}) * (created_at >= from_at)), 0) * ${sign}`;
  const [sums] = db.select<PointsMonth>(
    `WITH ${PLACES} SELECT COALESCE(SUM(points * (created_at < from_at)), 0) AS opening,
      ${sumOf("kind = 'earned' AND points > 0")} AS earned, ${sumOf("kind = 'redeemed'", -1)} AS redeemed,
      ${sumOf("kind = 'returned'")} AS returned, ${sumOf("kind = 'earned' AND points < 0", -1)} AS reversed,
      0 AS expired, ${sumOf("kind = 'granted'")} AS adjusted,
      COALESCE(SUM(points), 0) AS closing
    FROM places JOIN point_moves ON created_at < to_at`,
    { places: monthOf(outlets, month).places },
  );
  // An aggregate without GROUP BY gives one row even when no move matches, so the first row is
  // there.
  return { ...sums! };
}

/**
 * What a move is worth to the member, bonus included; paid below sums the part that was paid for.
 * A top-up with an amount of 110,000 and 100,000 paid thus has a bonus of 10,000.
 */
const face = (kind: string, sign = 1) =>
  `COALESCE(SUM(m.amount_minor * (m.kind = '${kind}') * isIn), 0) * ${sign}`;
const paid = (kind: string, sign = 1) =>
  `COALESCE(SUM(m.paid_minor * (m.kind = '${kind}') * isIn), 0) * ${sign}`;
/** Each belongs to the month of its own outlet, as in the books; asks for `:first`, where those without any count. */
const PLACED = `placed AS MATERIALIZED (
  SELECT m.*, COALESCE(m.outlet_id, o.outlet_id, :first) AS place
  FROM stored_value_moves m LEFT JOIN payments p ON p.id = m.payment_id LEFT JOIN orders o ON o.id = p.order_id
)`;
/**
 * Each move meets just the row of its own outlet, whose from_at and to_at decide the month. Moves
 * before the month stay in with isIn at 0, since the opening and closing sums need them.
 */
const MOVES = `(SELECT placed.*, created_at >= from_at AS isIn
  FROM places JOIN placed ON place = places.id AND created_at < to_at) m`;

type Moved = Omit<SaldoMonth, 'ledger_22002' | 'ledger_gap'>;

/**
 * A gap above 0 means the books hold more than the moves add up to, one below 0 that they hold
 * less.
 */
export function saldoMonth(db: Db, outlets: readonly Outlet[], month: string): SaldoMonth {
  const { span } = monthOf(outlets, month);
  const moved = movedIn(db, outlets, month);
  // monthOf leaves only the first outlet in its span, so the full list is put back here; otherwise
  // the ledger would cover one outlet and the moves the whole list.
  const ledger_22002 = ledgerOf(db, { ...span, outlets }, '22002').closing_balance;
  return { ...moved, ledger_22002, ledger_gap: ledger_22002 - moved.closing_face };
}

function movedIn(db: Db, outlets: readonly Outlet[], month: string): Moved {
  // Both queries below take the same parameters, so the totals and the split by method cover the
  // same moves.
  const asked = {
    places: placesOf({ ...monthOf(outlets, month).span, outlets }),
    first: outlets[0]?.id ?? '',
  };
  const [sums] = db.select<Omit<Moved, 'topups_by_method'>>(
    `WITH ${PLACES}, ${PLACED} SELECT COALESCE(SUM(m.amount_minor * NOT isIn), 0) AS opening_face,
      COALESCE(SUM(m.paid_minor * NOT isIn), 0) AS opening_paid,
      ${face('topup')} - ${paid('topup')} AS topup_bonus, ${face('spend', -1)} AS spent, ${paid('spend', -1)} AS spent_paid,
      ${face('refund')} AS refunded_to_saldo, ${paid('refund')} AS refunded_paid,
      ${face('topup_void', -1)} AS voided_topups, ${paid('topup_void', -1)} AS voided_paid,
      ${face('cash_out', -1)} AS cashed_out, ${paid('cash_out', -1)} AS cashed_out_paid,
      ${face('adjust')} AS adjusted, ${paid('adjust')} AS adjusted_paid, 0 AS expired,
      COALESCE(SUM(m.amount_minor), 0) AS closing_face, COALESCE(SUM(m.paid_minor), 0) AS closing_paid
    FROM ${MOVES}`,
    asked,
  );
  // MOVES also carries what happened before the month, so isIn has to be asked for here. A top-up
  // without a payment row counts as cash.
  const topups_by_method = db
    .select<SaldoMonth['topups_by_method'][number]>(
      `WITH ${PLACES}, ${PLACED} SELECT COALESCE(p.method, 'cash') AS method, SUM(m.paid_minor) AS paid,
        SUM(m.amount_minor - m.paid_minor) AS bonus
      FROM ${MOVES} LEFT JOIN payments p ON p.id = m.payment_id WHERE m.kind = 'topup' AND isIn GROUP BY 1 ORDER BY 2 DESC`,
      asked,
    )
    .map((row) => ({ ...row }));
  return { ...sums!, topups_by_method };
}

/**
 * What is held has no limit in time, while the month part covers just the month given.
 */
export function saldoSummary(db: Db, outlets: readonly Outlet[], month: string): SaldoSummary {
  // Moves are summed by customer first, so that someone who has spent everything drops out of the
  // member count. A balance below 0 still counts as one.
  const [held] = db.select<{ face: number; paid: number; members: number }>(
    `SELECT COALESCE(SUM(face), 0) AS face, COALESCE(SUM(paid), 0) AS paid, COUNT(*) AS members FROM (
      SELECT SUM(amount_minor) AS face, SUM(paid_minor) AS paid FROM stored_value_moves GROUP BY customer_id
    ) WHERE face <> 0`,
  );
  const { topups_by_method, spent, cashed_out_paid } = movedIn(db, outlets, month);
  return {
    face_total: held!.face,
    paid_total: held!.paid,
    bonus_total: held!.face - held!.paid,
    members_with_saldo: held!.members,
    month: {
      topups: topups_by_method.reduce((sum, topup) => sum + topup.paid, 0),
      spent,
      cashed_out: cashed_out_paid,
    },
    business_face_total: held!.face,
  };
}

/**
 * Groups by the day as the move's outlet reckons it, or by shift, newest first. On one day the
 * moves of several outlets fall into one row. Moves without a shift gather under one empty key.
 */
export function saldoMovements(db: Db, span: SalesSpan, group: 'day' | 'shift' = 'day'): SaldoMovementRow[] {
  const of = (column: string, kind: string, sign = 1) => `SUM(${column} * (m.kind = '${kind}')) * ${sign}`;
  // In SQLite a CROSS JOIN keeps the tables in the written order, so places is gone through first
  // and the moves are sought by the time range of each.
  const rows = db.select<SaldoMovementRow & { shift_id: string | null }>(
    `WITH ${PLACES}
    SELECT ${group === 'day' ? 'DATE(m.created_at, places.day)' : "COALESCE(s.id, '')"} AS key, s.id AS shift_id,
      s.opened_at AS shift_opened_at, outlets.name AS outlet_name,
      ${of('m.paid_minor', 'topup')} AS topup_paid, ${of('(m.amount_minor - m.paid_minor)', 'topup')} AS topup_bonus,
      ${of('m.amount_minor', 'spend', -1)} AS spend_face, ${of('m.amount_minor', 'refund')} AS refund_face,
      ${of('m.amount_minor', 'topup_void', -1)} AS void_face, ${of('m.amount_minor', 'cash_out', -1)} AS cashout_face,
      ${of('m.amount_minor', 'adjust')} AS adjust_face, SUM(m.amount_minor) AS net_face_delta
    FROM places CROSS JOIN stored_value_moves m ON m.created_at >= places.from_at AND m.created_at < places.to_at
      LEFT JOIN payments p ON p.id = m.payment_id LEFT JOIN orders o ON o.id = p.order_id
      LEFT JOIN shifts s ON s.id = COALESCE(m.shift_id, p.shift_id)
      JOIN outlets ON outlets.id = places.id
    WHERE COALESCE(m.outlet_id, o.outlet_id) = places.id
    GROUP BY 1 ORDER BY ${group === 'day' ? '1' : 's.opened_at'} DESC`,
    { places: placesOf(span) },
  );
  // By day, the shift and outlet columns come from some row of the group and mean nothing for the
  // whole, so they are taken out. By shift, a row without one keeps a null shift_id but gets no
  // opening time or outlet name.
  return rows.map(({ shift_id, shift_opened_at, outlet_name, ...row }) => ({
    ...row,
    ...(group === 'shift' && { shift_id, ...(shift_id && { shift_opened_at, outlet_name }) }),
  })) as SaldoMovementRow[];
}

const PAGE = 50;

/**
 * Pages go by position in the sort order, not by offset. After the cursor "72000 x" come balances
 * below 72,000 and those of exactly 72,000 whose customer id sorts before x, so equal balances are
 * neither repeated nor skipped.
 */
export function saldoBalances(db: Db, cursor = ''): SaldoBalances {
  const [face = '', id = ''] = cursor.split(' ');
  // The inner query leans on SQLite taking plain columns from the row that MAX picked; adding
  // another MIN or MAX would undo that. The face from the cursor is text and is cast, so that it
  // compares as a number.
  const rows = db.select<Omit<SaldoBalance, 'customer_name'>>(
    `SELECT customer_id, face, paid, last_moved_at, COALESCE(outlet_id,
        (SELECT o.outlet_id FROM payments p JOIN orders o ON o.id = p.order_id WHERE p.id = payment_id)) AS last_outlet_id
    FROM (
      -- Outlet and payment are those of the latest move.
      SELECT customer_id, SUM(amount_minor) AS face, SUM(paid_minor) AS paid, MAX(created_at) AS last_moved_at,
        outlet_id, payment_id
      FROM stored_value_moves GROUP BY 1
    ) WHERE face <> 0 AND (:cursor = '' OR (face, customer_id) < (CAST(:face AS INTEGER), :id))
    ORDER BY face DESC, customer_id DESC LIMIT :limit`,
    { cursor, face, id, limit: PAGE + 1 },
  );
  const page = rows.slice(0, PAGE);
  // The 51st row only tells that more follow. The cursor is made from the 50th, so that the next
  // page begins with the 51st.
  const last = rows.length > PAGE ? page.at(-1) : undefined;
  return {
    rows: page.map((row) => ({ ...row, customer_name: db.find(customers, row.customer_id)?.name ?? '' })),
    ...(last && { next_cursor: `${last.face} ${last.customer_id}` }),
  };
}
