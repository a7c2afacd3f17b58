import { STALE_PAPER_MS } from '@meradin/domain/kitchen/lateness';
import { isNotMade } from '@meradin/domain/kitchen/station';
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { KitchenNews, type KitchenPrintJob } from '@meradin/wire/kitchen/kitchenPrints';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import Type from 'typebox';
import { isStanding, quantityText } from '../bills/lines.ts';
import { billOfParty, linesOfParty } from '../bills/party.ts';
import { type OrderItemRow, orderItems, orders } from '../bills/rows.ts';
import { wholeDishes } from '../bills/split/sharedDish.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { leftToMake } from './leftToMake.ts';
import { hasPrintingTill } from './printers.ts';
import { calledNumber, ticketsOf, withoutPackages } from './ticketRows.ts';

/** So long a printing device may be silent before another gets its job. */
const LEASE_MS = 30_000;
/** After that a till stands in for the kitchen's device. */
const OVERDUE_MS = 45_000;
const FORGOTTEN_MS = 12 * 3_600_000;
/** What tills print is on the table by then, or somebody has asked for it. */
const SERVED_MS = 3_600_000;

/** One for each round, and for whatever else the kitchen reads on paper, that no till has printed by itself. */
export const kitchenPrints = table(
  'kitchen_prints',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    /** The event that brought the round. */
    round: Type.String(),
    line_ids: Type.Array(IdOf('order_items')),
    printed_ids: Type.Array(IdOf('order_items')),
    created_at: Time,
    /** Who prints it now, and until when that counts without a word of theirs. */
    holder_id: Nullable(IdOf('devices')),
    leased_until: Nullable(Time),
    maybe_printed: Type.Boolean(),
    /**
     * Displays whose printer may have it, or may print it as soon as there is paper, and `till` for any till. None of
     * them sends it again by itself.
     */
    doubted_by: Type.Optional(Type.Array(Type.String())),
    ended_at: Nullable(Time),
    /** Whichever till has a printer does it at once. Missing: the kitchen's own device, for which tills stand in. */
    by_tills: Type.Optional(Type.Boolean()),
    /** No till had a printer then: somebody has told the cooks. */
    is_told: Type.Optional(Type.Boolean()),
    ...KitchenNews.properties,
  }),
  { indexes: [['outlet_id', 'created_at']], unique: [['round']] },
);
export type KitchenPrintRow = RowOf<typeof kitchenPrints>;

export const A_TILL = 'till';

const ago = (now: string, ms: number) => new Date(Date.parse(now) - ms).toISOString();

export const isHeld = ({ leased_until }: KitchenPrintRow, now: string): boolean => (leased_until ?? '') > now;
type Age = Pick<KitchenPrintRow, 'created_at' | 'doubted_by'>;
/** Only a person can tell whether it is still wanted, or on paper already. */
export const isStale = ({ created_at, doubted_by }: Age, now: string): boolean =>
  created_at <= ago(now, STALE_PAPER_MS) || doubted_by?.includes(A_TILL) === true;

/** Of what nobody has printed, the oldest first. */
export function waitingJobs(db: Db, outlet_id: string, now: string): KitchenPrintRow[] {
  const open = db.where(
    kitchenPrints,
    'outlet_id = :outlet_id AND created_at > :since AND ended_at IS NULL ORDER BY created_at',
    { outlet_id, since: ago(now, FORGOTTEN_MS) },
  );
  const isForgotten = (job: KitchenPrintRow) =>
    job.by_tills === true && job.created_at <= ago(now, SERVED_MS);
  return open.filter((job) => !isHeld(job, now) && !isForgotten(job));
}

const isLate = ({ created_at }: KitchenPrintRow, now: string): boolean => created_at <= ago(now, OVERDUE_MS);

/** What somebody has to look after: where no till ever prints, the kitchen waits for no paper. */
export function overdueJobs(db: Db, outletId: string, now: string): KitchenPrintRow[] {
  const late = waitingJobs(db, outletId, now).filter((job) => isLate(job, now) && !job.is_told);
  return late.some(({ by_tills }) => by_tills) && !hasPrintingTill(db, outletId, now)
    ? late.filter(({ by_tills }) => !by_tills)
    : late;
}

/** Those that a till with a printer takes now. */
export function jobsForTill(db: Db, outletId: string, now: string): KitchenPrintRow[] {
  const late = overdueJobs(db, outletId, now).map(({ id }) => id);
  const isNew = (job: KitchenPrintRow) => job.by_tills && !(job.is_told && isLate(job, now));
  return waitingJobs(db, outletId, now).filter((job) => isNew(job) || late.includes(job.id));
}

export const isNews = ({ cancelled, moved }: KitchenPrintRow): boolean => Boolean(cancelled ?? moved);

/** Not what was cancelled meanwhile, nor what the cooks have made from their display. */
export function linesLeft(db: Db, job: KitchenPrintRow): OrderItemRow[] {
  const printed = new Set(job.printed_ids);
  if (job.cancelled) return db.list(orderItems, { id: job.line_ids }).filter(({ id }) => !printed.has(id));
  const usesDisplay = db.get(outlets, job.outlet_id).uses_kds === true;
  return wholeDishes(
    db,
    linesOfJob(db, job).filter(
      (line) =>
        !printed.has(line.id) &&
        !printed.has(line.stock_line_id ?? line.id) &&
        isToMake(line, usesDisplay) &&
        db.get(orders, line.order_id).status !== 'voided',
    ),
  );
}

/** Without a display nobody says how far a dish is. */
export const isToMake = (line: OrderItemRow, usesDisplay: boolean): boolean =>
  leftToMake(line) > 0 &&
  !isNotMade(line.kitchen_station) &&
  (usesDisplay ? ['pending', 'preparing'] : ['pending', 'preparing', 'ready', 'served']).includes(
    line.kitchen_state,
  );

/** A guest may have paid for some of them since, which are lines of their own then. */
function linesOfJob(db: Db, { line_ids }: KitchenPrintRow): OrderItemRow[] {
  const named = db.list(orderItems, { id: line_ids });
  const wanted = new Set([...line_ids, ...named.map(({ dish_id }) => dish_id)]);
  const bills = new Map(
    named.map(({ order_id }) => {
      const bill = billOfParty(db, db.get(orders, order_id));
      return [bill.id, bill];
    }),
  );
  return [...bills.values()]
    .flatMap((bill) => linesOfParty(db, bill))
    .filter(
      ({ id, stock_line_id = id, dish_id = id }) =>
        wanted.has(id) || wanted.has(stock_line_id) || wanted.has(dish_id),
    );
}

/** Five soups are five soups, whoever has paid for two of them. */
function asOrdered(lines: readonly OrderItemRow[], rows: readonly KitchenTicketRow[]): KitchenTicketRow[] {
  const ordered = new Map<string, KitchenTicketRow>();
  rows.forEach((row, at) => {
    const { id, stock_line_id = id } = lines[at]!;
    const known = ordered.get(stock_line_id);
    const quantity = Number(known?.quantity ?? 0) + Number(row.quantity);
    ordered.set(stock_line_id, { ...(known ?? row), quantity: quantityText(quantity) });
  });
  return [...ordered.values()];
}

/** Of five soups two are cancelled: three are still wanted. */
function withRemaining(
  db: Db,
  lines: readonly OrderItemRow[],
  rows: readonly KitchenTicketRow[],
  units: Record<string, number> = {},
): KitchenPrintJob['lines'] {
  const stands = (line: OrderItemRow) => {
    const ordered = linesOfParty(db, db.get(orders, line.order_id)).filter(
      (other) =>
        (other.stock_line_id ?? other.id) === (line.stock_line_id ?? line.id) &&
        isStanding(other) &&
        db.get(orders, other.order_id).status !== 'voided',
    );
    return wholeDishes(db, ordered).reduce((sum, dish) => sum + leftToMake(dish), 0);
  };
  return rows.map((row) => {
    const line = lines.find(({ id }) => id === row.item_id);
    const back = units[row.item_id];
    const remaining = line ? stands(line) : 0;
    return {
      ...row,
      ...(back && { quantity: quantityText(back) }),
      ...(remaining > 0 && { remaining }),
    };
  });
}

/** The job with what is left of it for these stations. */
export function viewOf(
  db: Db,
  job: KitchenPrintRow,
  now: string,
  isWanted: (station: string | undefined) => boolean = () => true,
): KitchenPrintJob | null {
  const lines = linesLeft(db, job).filter(({ kitchen_station }) => isWanted(kitchen_station));
  const [first] = lines;
  if (!first) return null;
  const order = billOfParty(db, db.get(orders, first.order_id));
  const tickets = asOrdered(lines, ticketsOf(db, lines));
  return {
    id: job.id,
    round: job.round,
    order_id: order.id,
    order_number: job.moved?.order_number ?? calledNumber(order),
    table_code: tickets[0]!.table_code,
    created_at: job.created_at,
    fulfillment_type: order.fulfillment_type,
    customer_name: order.customer_name || undefined,
    wanted_at: order.wanted_at,
    kitchen_ticket_order: db.get(outlets, job.outlet_id).kitchen_ticket_order ?? 'entry',
    lines: job.cancelled ? withRemaining(db, lines, tickets, job.cancelled.units) : tickets,
    maybe_printed: job.maybe_printed || (job.holder_id !== null && !isHeld(job, now)),
    stale: isStale(job, now) || undefined,
    by_tills: job.by_tills,
    cancelled: job.cancelled,
    moved: job.moved,
  };
}

const leaseFrom = (now: string) => ({ leased_until: new Date(Date.parse(now) + LEASE_MS).toISOString() });

export function lease(db: Db, job: KitchenPrintRow, holder_id: string, now: string): void {
  // Whoever had it before, this very device too, has neither printed it nor given it back.
  const maybe_printed = job.maybe_printed || job.holder_id !== null;
  db.update(kitchenPrints, job.id, { holder_id, maybe_printed, ...leaseFrom(now) });
}

export const extendLease = (db: Db, { id }: KitchenPrintRow, now: string) =>
  db.update(kitchenPrints, id, leaseFrom(now));

export const endJob = (db: Db, { id }: KitchenPrintRow, now: string) =>
  db.update(kitchenPrints, id, { ended_at: now, holder_id: null, leased_until: null });

type NewJob = Pick<KitchenPrintRow, 'outlet_id' | 'round' | 'by_tills' | 'cancelled' | 'moved'> & {
  created_at?: string;
  lines: readonly OrderItemRow[];
};

export function makeJob(db: Db, { lines, ...job }: NewJob): boolean {
  const line_ids = withoutPackages(db, [...lines]).map(({ id }) => id);
  if (line_ids.length === 0) return false;
  const isTold = job.by_tills && !hasPrintingTill(db, job.outlet_id, new Date().toISOString());
  const about = { ...job, ...(isTold && { is_told: true }) };
  db.insert(kitchenPrints, { ...about, line_ids, printed_ids: [], maybe_printed: false });
  return true;
}

export const isPrintedInKitchen = ({ uses_kds, kitchen_print_mode }: Outlet): boolean =>
  uses_kds === true && kitchen_print_mode === 'kitchen_device';
