import { clockMinutes } from '@meradin/domain/text/clockMinutes';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { bookingSettings } from '../booking/rows.ts';
import { changeItem, outletChannels } from '../catalog/itemRows.ts';
import { classSettingsRows } from '../classes/classSettings.ts';
import type { Db } from '../core/store/store.ts';
import type { NewRow, Table } from '../core/store/table.ts';
import { siteSettings } from '../guests/siteRows.ts';
import { attendanceSettings } from '../hr/rows.ts';
import { memberSettingsRows } from '../membership/memberSettings.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { offeredModules } from '../outlet/offerModules.ts';
import { paketSettingsRows } from '../packs/paketSettings.ts';
import { customPaymentMethods, paymentMethods } from '../payment/paymentMethods.ts';
import { rentalHolidays, rentalOutlets } from '../rental/configRows.ts';
import { everyDay } from '../rental/followHours.ts';
import { commissionRates, commissionSettings } from '../service/commissionRows.ts';
import { queueSettings } from '../service/queueRows.ts';
import { titipanSettings } from '../titipan/titipanSettings.ts';

/** A later outlet takes over how another one works. */
interface Opening {
  db: Db;
  from: Outlet;
  to: Outlet;
  now: string;
}

/** Nothing where the new one has rules of its own. */
interface Beginning {
  table: string;
  begin: (opening: Opening) => void;
}

type Rules = { id: string };

/** Rows without an `outlet_id` have the id of their outlet. */
const isNamed = ({ columns }: Table) => columns.some(({ name }) => name === 'outlet_id');
const rowsOf = <Row extends Rules>(db: Db, table: Table<Row, 'business'>, { id }: Outlet): Row[] =>
  db.list(table, { [isNamed(table) ? 'outlet_id' : 'id']: id } as object);

/** `change` gives the rows as they are there, from those of the first outlet. */
function copied<Row extends Rules>(
  table: Table<Row, 'business'>,
  change: (rows: Row[], opening: Opening) => Row[] = (rows) => rows,
): Beginning {
  return {
    table: table.name,
    begin(opening) {
      const { db, from, to } = opening;
      if (rowsOf(db, table, to).length > 0) return;
      const place = isNamed(table) ? { id: undefined, outlet_id: to.id } : { id: to.id };
      for (const row of change(rowsOf(db, table, from), opening))
        db.insert(table, { ...row, ...place } as unknown as NewRow<Row>);
    },
  };
}

type Deal = Rules & { effective_from: string; seq: number; staff_id?: string | null };

/** What everybody gets, from today on. What was agreed with one person stays with them. */
const forEverybody = <Row extends Deal>(deals: Row[], { to, now }: Opening): Row[] => {
  const today = businessDate(to, now);
  return deals
    .filter(({ staff_id }) => !staff_id)
    .sort((one, other) => one.effective_from.localeCompare(other.effective_from) || one.seq - other.seq)
    .map((deal, at) => ({
      ...deal,
      seq: at + 1,
      effective_from: deal.effective_from > today ? deal.effective_from : today,
    }));
};

interface Day {
  closed: boolean;
  open_min: number;
  close_min: number;
}

const keepsHours = ({ from, to }: Opening): boolean =>
  (['opens_at', 'closes_at'] as const).every((name) => (from[name] || '') === (to[name] || ''));

/** The same days off. A place that opens or closes at another time does so on all others. */
function weekOf<Of extends Day>(days: Of[], opening: Opening): Of[] {
  const { to } = opening;
  if (keepsHours(opening)) return days;
  const [open_min, close_min] = [clockMinutes(to.opens_at), clockMinutes(to.closes_at)];
  if (open_min === null || close_min === null) return [];
  return days.map((day) => (day.closed ? day : { ...day, open_min, close_min }));
}

/** What a later outlet begins with. A table that is kept by outlet stands here or in `OWN`. */
const BEGINNINGS: readonly Beginning[] = [
  copied(attendanceSettings),
  copied(bookingSettings, (rows, opening) =>
    rows.map((row) => {
      const days = weekOf(row.days, opening);
      // Without days it takes bookings while it is open, whenever that is.
      return { ...row, days: days.every((day) => day.closed || day.open_min < day.close_min) ? days : [] };
    }),
  ),
  copied(classSettingsRows),
  copied(commissionRates, forEverybody),
  copied(commissionSettings, forEverybody),
  copied(customPaymentMethods),
  copied(memberSettingsRows),
  copied(offeredModules),
  copied(outletChannels, (rows, { db }) => {
    // Tills only ask for the items that have changed.
    for (const id of new Set(rows.map(({ item_id }) => item_id))) changeItem(db, id);
    return rows;
  }),
  copied(paketSettingsRows),
  copied(paymentMethods),
  copied(queueSettings),
  copied(rentalHolidays),
  copied(rentalOutlets, (rows, opening) =>
    rows.map(({ settings: { npwpd: _region, ...settings }, ...row }) => ({
      ...row,
      settings,
      // Whoever never closes has no days; a later place may.
      hours:
        row.hours.length > 0 || !row.hours_set_at || keepsHours(opening)
          ? weekOf(row.hours, opening)
          : (everyDay(opening.to) ?? []),
      tax: row.tax.map((rate) => ({ ...rate, bapenda_confirmed_at: null })),
    })),
  ),
  copied(siteSettings, (rows) => rows.map((row) => ({ ...row, paused: false }))),
  copied(titipanSettings),
];

/** What a place has of its own, or what has happened there: a later outlet begins without. */
const OWN = [
  'area_orders',
  'attendance_corrections',
  'attendance_punches',
  'audit_events',
  'begun_outlets',
  'cash_drawers',
  'class_corrections',
  'class_enrolments',
  'class_reviews',
  'class_sessions',
  'class_templates',
  'cleared_carts',
  'course_enrolments',
  'course_reminders',
  'customer_displays',
  'debts',
  'devices',
  'discount_approvals',
  'discount_codes',
  'expenses',
  'floor_plans',
  'floor_tables',
  'former_places',
  'former_types',
  'guest_rounds',
  'item_temp_outs',
  'kitchen_prints',
  'marketplace_orders',
  'marketplace_shops',
  'member_attention',
  'member_checkins',
  'memberships',
  'money_to_keep',
  'orders',
  'overpaid_bills',
  'pairing_codes',
  'paket_flags',
  'paket_lots',
  'paket_matters',
  'production_runs',
  'purchase_orders',
  'push_tokens',
  'qr_codes',
  'recurring_expenses',
  'rental_approvals',
  'rental_kuota_lots',
  'rental_sessions',
  'rental_setup_drafts',
  'reservations',
  'serials',
  'service_bookings',
  'service_queue',
  'service_staff',
  'shifts',
  'site_requests',
  'staff_earnings',
  'staff_payouts',
  'staff_reports',
  'stock_batches',
  'stock_counts',
  'stock_levels',
  'stock_movements',
  'stock_moves',
  'stock_receipts',
  'stock_transfers',
  'stock_values',
  'stored_value_moves',
  'supplier_invoices',
  'titipan_states',
  'waitlist_entries',
];

export const beginAs = (opening: Opening): void => {
  for (const { begin } of BEGINNINGS) begin(opening);
};

/** Where nothing is said, all is sold there, and bookings are taken on each day: that is a rule as well. */
const SAYS_ENOUGH = [outletChannels, bookingSettings].map(({ name }) => name);

/** The same for an outlet that has been working for a while. */
export const catchUpWith = (opening: Opening): void => {
  for (const { table, begin } of BEGINNINGS) if (!SAYS_ENOUGH.includes(table)) begin(opening);
};

/** By the names of the tables. */
export const KNOWN_BEGINNINGS: readonly string[] = [...BEGINNINGS.map(({ table }) => table), ...OWN];
