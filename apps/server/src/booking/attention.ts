import { isExpected } from '@meradin/domain/booking/day/types';
import { shortNamesOf } from '@meradin/domain/service/staffNames';
import { workingOn } from '@meradin/domain/service/workingOn';
import type { BookingAttentionRow, BookingCredit } from '@meradin/wire/booking/bookings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { isWaitingToKeep } from '../bills/keptMoney.ts';
import type { Db } from '../core/store/store.ts';
import { openDate } from '../outlet/businessDate.ts';
import { type ServiceStaffRow, serviceStaff } from '../service/serviceStaff.ts';
import { isUndoable, liveLines, surplusBill } from './bookingOf.ts';
import { isClosedSince } from './closedSince.ts';
import { type BookingRow, serviceBookings } from './rows.ts';
import { waitingDeposit } from './waitingDeposit.ts';

const DAY_MS = 86_400_000;
/** Nobody decides about older ones any more. */
const PAST_DAYS = 180;
const SOON_DAYS = 14;

/** What somebody has to decide about an outlet's bookings, the most pressing first. */
export function attentionRows({ db, now }: { db: Db; now: string }, outlet: Outlet): BookingAttentionRow[] {
  const people = db.list(serviceStaff, { outlet_id: outlet.id });
  const staff = new Map(people.map((each) => [each.id, each]));
  const names = shortNamesOf(people);
  const since = new Date(Date.parse(now) - PAST_DAYS * DAY_MS).toISOString();
  const rows = db.where(
    serviceBookings,
    `outlet_id = :outlet AND starts_at > :since AND (
        (ends_at > :now AND status IN ('pending_dp', 'booked')) OR dp_order_id IS NOT NULL
        OR link_action_undo_until > :now OR paid_twice = 1 OR status = 'arrived') ORDER BY starts_at, id`,
    { outlet: outlet.id, now, since },
  );
  const found = rows.flatMap((row) => matters({ db, now, outlet, staff, names, rows }, row));
  const rank = ({ kind }: BookingAttentionRow) => ORDER.indexOf(kind);
  return found.sort((a, b) => rank(a) - rank(b));
}

/** What customers may still use for another visit, the first to run out before the others. */
export const openCredits = ({ db, now }: { db: Db; now: string }, outletId: string): BookingCredit[] =>
  db
    .where(
      serviceBookings,
      `outlet_id = :outlet AND dp_order_id IS NOT NULL
        AND dp_outcome = 'credit' AND credit_expires_at > :now ORDER BY credit_expires_at, id`,
      { outlet: outletId, now },
    )
    .filter((row) => waitingDeposit({ db }, row))
    .map(({ id: booking_id, customer_id, contact_name, contact_phone_e164, dp_paid: amount }) => ({
      booking_id,
      customer_id,
      contact_name,
      contact_phone_e164,
      amount,
    }));

const ORDER = [
  ...[
    'conflicted',
    'staff_off',
    'shop_closed',
    'dp_after_cancel',
    'paid_twice',
    'link_cancelled',
    'link_moved',
  ],
  ...[
    'reminder_blocked',
    'unpaid_visit',
    'forgotten',
    'no_show_ask',
    'left_ask',
    'cancel_ask',
    'arrived_after_settle',
    'credit_expired',
    'credit_expiring',
  ],
  'forfeit_waits_shift',
];

interface Around {
  db: Db;
  now: string;
  outlet: Outlet;
  staff: ReadonlyMap<string, ServiceStaffRow>;
  names: ReadonlyMap<string, string>;
  rows: readonly BookingRow[];
}

function matters(around: Around, row: BookingRow): BookingAttentionRow[] {
  const { now, outlet, staff, names } = around;
  const nameOf = ({ id }: ServiceStaffRow) => names.get(id) ?? '';
  const lines = liveLines(row);
  const people = lines.flatMap(({ staff_id }) => (staff_id && staff.get(staff_id)) || []);
  const base = {
    booking_id: row.id,
    contact_name: row.contact_name,
    staff_names: [...new Set(people.map(nameOf))],
    amount: row.dp_paid,
    starts_at: row.starts_at,
    conflict_with: [],
    actions: [] as string[],
    action_at: null,
    undo_until: null,
    previous_starts_at: null,
    credit_expires_at: row.credit_expires_at,
  };
  const isAhead = isExpected(row) && row.ends_at > now;
  const found: BookingAttentionRow[] = [];
  if (isAhead && row.conflicted) {
    const conflict_with = peersOf(around, row);
    found.push({ ...base, kind: 'conflicted', conflict_with, actions: ['move', 'cancel'] });
  }
  if (isAhead) {
    const off = people.find((person) =>
      lines.some(
        (line) =>
          line.staff_id === person.id &&
          !workingOn(person, openDate(outlet, line.starts_at)) &&
          (!line.comes_anyway || person.archived_at),
      ),
    );
    if (off) {
      found.push({
        ...base,
        kind: 'staff_off',
        staff_id: off.id,
        ...(off.archived_at && { has_left: true }),
        staff_names: [nameOf(off)],
        actions: ['move'],
      });
    }
  }
  if (isAhead && row.starts_at > now && isClosedSince(around.db, outlet, row))
    found.push({ ...base, kind: 'shop_closed', actions: ['move'] });
  if (row.unreached_at && row.status === 'booked' && !row.confirmed_at && row.starts_at > now)
    found.push({ ...base, kind: 'reminder_blocked', actions: ['move'] });
  const { link_action, link_action_undo_until: undo_until } = row;
  if (link_action && isUndoable(row, now)) {
    const previous_starts_at = row.link_lines_before?.map(({ starts_at }) => starts_at).sort()[0] ?? null;
    const said = { action_at: row.link_action_at, undo_until, previous_starts_at, actions: ['undo'] };
    found.push({ ...base, ...said, kind: `link_${link_action}` });
  }
  if (row.paid_twice) {
    const order_id = surplusBill(around.db, row) ?? row.bill_ids.at(-1);
    found.push({ ...base, order_id, kind: 'paid_twice', actions: ['open_order'] });
  }
  // By then nobody stands at the chair any more who would be missed.
  if (row.status === 'arrived' && isDayOver(around, row))
    found.push({ ...base, kind: 'unpaid_visit', actions: ['open'] });
  // Once they have paid, what was due has been decided.
  if (row.arrived_after_settle && row.status === 'arrived')
    found.push({ ...base, kind: 'arrived_after_settle', actions: ['open'] });
  return [...found, ...moneyMatters(around, row, base)];
}

const isDayOver = ({ outlet, now }: Around, { ends_at }: BookingRow): boolean =>
  openDate(outlet, ends_at) < openDate(outlet, now);

function moneyMatters(
  around: Around,
  row: BookingRow,
  base: Omit<BookingAttentionRow, 'kind'>,
): BookingAttentionRow[] {
  const { db, now } = around;
  const order = waitingDeposit({ db }, row);
  if (!order) return [];
  if (isWaitingToKeep(db, order.id))
    return [{ ...base, amount: order.grand_total, kind: 'forfeit_waits_shift' }];
  const expires = row.credit_expires_at;
  if (row.dp_outcome === 'credit' && expires) {
    const soon = new Date(Date.parse(now) + SOON_DAYS * DAY_MS).toISOString();
    if (expires > soon) return [];
    const isOver = expires <= now;
    const kind = isOver ? 'credit_expired' : 'credit_expiring';
    return [{ ...base, kind, actions: isOver ? ['settle'] : ['use_credit', 'settle'] }];
  }
  if (row.dp_outcome !== null) return [];
  if (row.status === 'no_show') return [{ ...base, kind: 'no_show_ask', actions: ['settle'] }];
  // Their day is over, and nobody has said whether they came.
  if (row.status === 'done') return [{ ...base, kind: 'left_ask', actions: ['settle'] }];
  if (row.status === 'booked' && isDayOver(around, row))
    return [{ ...base, kind: 'forgotten', actions: ['settle'] }];
  if (row.status !== 'cancelled') return [];
  return [
    row.paid_after_end
      ? { ...base, kind: 'dp_after_cancel', actions: ['restore', 'refund'] }
      : { ...base, kind: 'cancel_ask', actions: ['settle'] },
  ];
}

/** Who else was promised the time. */
function peersOf({ rows }: Around, row: BookingRow): BookingAttentionRow['conflict_with'] {
  const lines = liveLines(row);
  const peopleOf = (line: (typeof lines)[number]) => [line.staff_id, line.assistant_staff_id].filter(Boolean);
  return rows
    .filter((other) => other.id !== row.id && ['pending_dp', 'booked', 'arrived'].includes(other.status))
    .filter((other) =>
      liveLines(other).some((theirs) =>
        lines.some(
          (own) =>
            own.starts_at < theirs.block_until &&
            theirs.starts_at < own.block_until &&
            peopleOf(own).some((id) => peopleOf(theirs).includes(id)),
        ),
      ),
    )
    .map(({ id, contact_name, starts_at }) => ({ booking_id: id, contact_name, starts_at }));
}
