import { randomUUID } from 'node:crypto';
import { EATEN_MS, STALE_PAPER_MS } from '@meradin/domain/kitchen/lateness';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { linesOfParty } from '../bills/party.ts';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import type { BusinessCall, Telling } from '../core/call.ts';
import type { UserRow } from '../core/identity.ts';
import { lookUp } from '../core/store/lookUp.ts';
import { outlets } from '../outlet/outlets.ts';
import { floorTables } from '../tables/tables.ts';
import {
  endJob,
  isHeld,
  isNews,
  isPrintedInKitchen,
  isToMake,
  type KitchenPrintRow,
  kitchenPrints,
  makeJob,
  waitingJobs,
} from './printJobs.ts';

/** What a till says that has no printer for the slip. Others print it by themselves, without a connection too. */
interface Teller {
  client_event_id?: string | undefined;
  kitchen_needs_printer?: boolean | undefined;
}

/** Tells the cooks by paper what they must not make any more. The lines are as the kitchen had them. */
export function tellCancelled(
  call: Telling & { user: UserRow },
  { outlet_id }: OrderRow,
  lines: readonly OrderItemRow[],
  {
    reason,
    units,
    ...teller
  }: Teller & { reason?: string | undefined; units?: Record<string, number> | undefined },
): void {
  const { db, user } = call;
  const cancelled = { by: user.display_name, reason: reason?.trim() || undefined, units };
  sendSlip(call, db.get(outlets, outlet_id), lines, { ...teller, cancelled });
}

/**
 * The same for what is paid back: its till only gives the money. Later the food was eaten, and what isn't sold to be
 * cooked never was the kitchen's.
 */
export function tellPaidBack(
  call: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  about: { reason?: string; units?: Record<string, number> } = {},
): void {
  if (call.db.get(outlets, order.outlet_id).vertical !== 'fnb') return;
  const fresh = lines.filter((line) => isJustSent(line, call.now));
  tellCancelled(call, order, fresh, {
    ...about,
    client_event_id: randomUUID(),
    kitchen_needs_printer: true,
  });
}

/** The paper of it still counts as news. */
export const isJustSent = ({ called_at, batch_sent_at }: OrderItemRow, now: string): boolean =>
  Date.parse(now) - Date.parse(called_at ?? batch_sent_at) < STALE_PAPER_MS;

/** Tells the cooks by paper that guests sit elsewhere now, while their food may still be cooked. */
export function tellMoved(
  call: Telling,
  { outlet_id, order_number, joined_numbers = [], table_id }: OrderRow,
  lines: readonly OrderItemRow[],
  { to, ...teller }: Teller & { to: string | null },
): void {
  const { db, now } = call;
  const codeOf = lookUp(db, floorTables, [table_id, to]);
  const [from, next] = [codeOf(table_id)?.code, codeOf(to)?.code];
  if (!from || !next || from === next) return;
  const since = new Date(Date.parse(now) - EATEN_MS).toISOString();
  const sentAt = ({ called_at, batch_sent_at }: OrderItemRow) => called_at ?? batch_sent_at;
  const hot = lines.filter((line) => sentAt(line) > since);
  const numbers = [order_number, ...joined_numbers];
  // What nobody has read yet says where they have gone in the end.
  const unread = waitingJobs(db, outlet_id, now).flatMap(({ moved, ...job }) =>
    moved ? [{ ...job, moved }] : [],
  );
  let isTold = false;
  for (const job of unread) {
    const theirs = job.moved.order_number.split(', ');
    if (!theirs.every((number) => numbers.includes(number))) continue;
    if (job.moved.from === next) endJob(db, job, now);
    else db.update(kitchenPrints, job.id, { moved: { ...job.moved, to: next } });
    // Unless they have ordered something in between.
    isTold ||= theirs.length === numbers.length && hot.every((line) => sentAt(line) <= job.created_at);
  }
  const moved = { order_number: numbers.join(', '), from, to: next };
  if (!isTold) sendSlip(call, db.get(outlets, outlet_id), hot, { ...teller, moved });
}

/** The same for players, whose till tells the server alone where they go on. */
export const tellPlayersMoved = (call: Telling, order: OrderRow, to: string | null): void =>
  tellMoved(call, order, linesOfParty(call.db, order), {
    client_event_id: randomUUID(),
    kitchen_needs_printer: true,
    to,
  });

function sendSlip(
  { db, now, publish }: Telling,
  outlet: Outlet,
  lines: readonly OrderItemRow[],
  slip: Teller & Pick<KitchenPrintRow, 'cancelled' | 'moved'>,
): void {
  const { client_event_id, kitchen_needs_printer, ...news } = slip;
  // Where the kitchen's device prints, it tells of this, too.
  if (!kitchen_needs_printer || !client_event_id || isPrintedInKitchen(outlet)) return;
  const usesDisplay = outlet.uses_kds === true;
  const awaited = unread(db, outlet.id);
  const known = lines.filter((line) => isToMake(line, usesDisplay) && !awaited(line));
  const job = { outlet_id: outlet.id, round: `slip ${client_event_id}`, by_tills: true, ...news };
  if (makeJob(db, { ...job, lines: known })) publish(outlet.id, { kind: 'kitchen_overdue' });

  /** Whether its ticket hasn't come out yet: it will say how things are then. */
  function unread(db: Telling['db'], outletId: string) {
    const jobs = waitingJobs(db, outletId, now).filter((job) => !isNews(job) && !isHeld(job, now));
    const ids = new Set(jobs.flatMap((job) => job.line_ids.filter((id) => !job.printed_ids.includes(id))));
    return ({ id, stock_line_id = id }: OrderItemRow) => ids.has(id) || ids.has(stock_line_id);
  }
}
