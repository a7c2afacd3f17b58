/*
 * Hands out kitchen tickets as jobs that are leased for a while, so that a dish is printed by one
 * device at a time and comes up again when that device falls silent. A kitchen device claims jobs,
 * extends the lease while it prints, then confirms or releases them; a till looks for what is
 * overdue and claims a single job in its place. What is on paper is kept per line in
 * `printed_ids`, so several printers can share one job. Asking for work also records who prints,
 * and that decides who gets the next ticket.
 */
import { isNotMade, stationKey } from '@meradin/domain/kitchen/station';
import {
  CalledNumber,
  ClaimPrints,
  DismissPrint,
  FallbackClaim,
  FallbackClaimed,
  KitchenPrintJobs,
  OverduePrintsQuery,
  PrintJobIds,
  PrintOwnerNow,
  ReleasePrints,
  RoundNumber,
  RoundPrinted,
} from '@meradin/wire/kitchen/kitchenPrints';
import { changeOrder } from '../bills/announce.ts';
import { type OrderItemRow, orderItems, orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';
import { isPrinterAwake, noteClaim, notePrinting, printingTills, stationsOfOthers } from './printers.ts';
import {
  A_TILL,
  endJob,
  extendLease,
  isHeld,
  isPrintedInKitchen,
  isStale,
  jobsForTill,
  type KitchenPrintRow,
  kitchenPrints,
  lease,
  linesLeft,
  overdueJobs,
  viewOf,
  waitingJobs,
} from './printJobs.ts';
import { calledNumber } from './ticketRows.ts';

/**
 * For the routes that both sides use. Their handlers tell them apart by `caller.device`: a kitchen
 * device speaks for itself, while a till has to name its device in the body.
 */
const who: Callers = {
  everybody: 'Whichever till has a printer stands in for the kitchen’s device.',
  devices: ['kds'],
};

/**
 * The tickets that no till has printed by itself. A job belongs to whoever claimed it until it is confirmed, given back
 * or not heard of for half a minute.
 */
export const kitchenPrintRoutes = resource('kitchen_prints', (route) => {
  route.post(
    '/v1/kitchen/print/claim',
    { who: { devices: ['kds'] }, body: ClaimPrints, answer: KitchenPrintJobs },
    ({ db, body, caller, now }) => {
      const device = caller.device!;
      if (!device.print_capable) refuse(403, 'kitchen_device_not_print_capable');
      if (!db.get(outlets, device.outlet_id).uses_kds) refuse(403, 'kds_disabled');
      const { stations, except_stations = [] } = body;
      // Noted before looking for jobs, so a printer with nothing to do counts as present too. A
      // device refused above leaves no trace.
      noteClaim(db, device, stations, now);
      const isOneOf = (all: readonly string[], station?: string) =>
        all.some((each) => stationKey(each) === stationKey(station));
      // A device that names its stations gets them, whoever else prints for them. One that names
      // none prints for all, less the stations that other devices have claimed.
      const isOfOthers = stations ? () => false : stationsOfOthers(db, device, now);
      const isWanted = (station?: string) =>
        (!stations || isOneOf(stations, station)) &&
        !isOfOthers(station) &&
        !isOneOf(except_stations, station);
      const jobs = [];
      for (const job of waitingJobs(db, device.outlet_id, now)) {
        // The limit counts the jobs handed out, not those looked at: tickets passed over don't use
        // it up.
        if (jobs.length === body.limit) break;
        // A device that gave the job back in doubt doesn't get it again, but another one may.
        if (job.by_tills || isStale(job, now) || job.doubted_by?.includes(device.id)) continue;
        // Made before the lease is written, so it describes the job as it was when this device
        // came to it.
        const view = viewOf(db, job, now, isWanted);
        // Without a view the job stays as it is while lines are left, since those are for another
        // printer. If none is left, say because all were cancelled, it ends here.
        if (view) {
          lease(db, job, device.id, now);
          jobs.push(view);
        } else if (linesLeft(db, job).length === 0) endJob(db, job, now);
      }
      return { jobs };
    },
  );

  route.post('/v1/kitchen/print/extend', { who, body: PrintJobIds }, (call) => {
    for (const job of jobsOf(call)) {
      // Looks at the holder and not at the time: a lease that has run out can still be extended as
      // long as nobody else has taken the job.
      if (job.ended_at || job.holder_id !== holderOf(call)) refuse(409, 'not_claimer');
      extendLease(call.db, job, call.now);
    }
  });

  // Also by who lost the job meanwhile: its paper is there.
  route.post('/v1/kitchen/print/confirm', { who, body: PrintJobIds }, (call) => {
    const { db, now, caller } = call;
    const isOfOthers = caller.device ? stationsOfOthers(db, caller.device, now) : () => false;
    for (const job of jobsOf(call)) {
      if (job.ended_at) continue;
      // For a person there are no stations of others, so nothing is left and the whole job ends.
      // For a device, lines of stations that others print for stay open.
      const left = linesLeft(db, job).filter(({ kitchen_station }) => isOfOthers(kitchen_station));
      if (left.length === 0) endJob(db, job, now);
      else {
        // A line may stand in the job under its own id or under its `stock_line_id`, so both are
        // kept out of what counts as printed. With `line_ids` [a, b] and b left open,
        // `printed_ids` becomes [a].
        const ids = left.flatMap(({ id, stock_line_id = id }) => [id, stock_line_id]);
        const printed_ids = job.line_ids.filter((id) => !ids.includes(id));
        // Clearing the holder lets the other printer claim the rest at once, without waiting for
        // the lease to end.
        db.update(kitchenPrints, job.id, { printed_ids, holder_id: null, leased_until: null });
      }
    }
  });

  route.post('/v1/kitchen/print/release', { who, body: ReleasePrints }, (call) => {
    const { db, body, now, caller } = call;
    for (const job of jobsOf(call)) {
      if (job.ended_at) continue;
      // A job that is in neither list is given back with nothing new printed.
      const stations = body.printed_stations?.[job.id]?.map(stationKey) ?? [];
      const printed = body.printed_lines?.[job.id] ?? [];
      const isPrinted = (id: string) =>
        printed.includes(id) || stations.includes(stationKey(db.find(orderItems, id)?.kitchen_station));
      // Whoever has lost the job can still tell what it printed, but must not end the lease of the
      // one that holds it now.
      const isOwn = job.holder_id === holderOf(call);
      const isDoubtful = body.maybe_printed?.includes(job.id);
      const doubted_by = [...(job.doubted_by ?? []), caller.device?.id ?? A_TILL];
      // Built from `line_ids`, so nothing comes in twice and ids foreign to the job are dropped.
      // The updated row is what the check below needs: `job` still has the old `printed_ids`.
      const left = db.update(kitchenPrints, job.id, {
        printed_ids: job.line_ids.filter((id) => job.printed_ids.includes(id) || isPrinted(id)),
        ...(isOwn && { holder_id: null, leased_until: null }),
        ...(isDoubtful && { maybe_printed: true, doubted_by }),
      });
      if (linesLeft(db, left).length === 0) endJob(db, job, now);
    }
  });

  route.get(
    '/v1/kitchen/print/overdue',
    {
      who: { everybody: 'Whichever till has a printer stands in for the kitchen’s device.' },
      query: OverduePrintsQuery,
      answer: KitchenPrintJobs,
    },
    ({ db, query: { outlet_id, device_id, prints }, now, publish }) => {
      // Has to come before the question about paper: a till that changes from paper to its screen
      // must no longer count as the paper that keeps tickets from it.
      if (device_id && notePrinting(db, { outlet_id, device_id, prints }, now)) {
        publish(outlet_id, { kind: 'settings_changed' });
      }
      // It may not know yet that the kitchen reads paper.
      if (prints === 'on_screen' && printingTills(db, outlet_id, now).has_paper_till) return { jobs: [] };
      // A till that says how it prints gets everything that tills should print; one that doesn't
      // gets the overdue tickets alone.
      const jobs = prints ? jobsForTill(db, outlet_id, now) : overdueJobs(db, outlet_id, now);
      const known = device_id ? jobs : jobs.filter(({ by_tills }) => !by_tills);
      return { jobs: known.flatMap((job) => viewOf(db, job, now) ?? []) };
    },
  );

  route.get(
    '/v1/kitchen/print/owner',
    {
      who: { everybody: 'A till that cancels a dish has to know whether the kitchen hears of it.' },
      query: OverduePrintsQuery,
      answer: PrintOwnerNow,
    },
    ({ db, query: { outlet_id }, now }): PrintOwnerNow => {
      // Both must hold: a kitchen set up to print but with no printer awake leaves the dish to the
      // cashier.
      const isKitchen = isPrintedInKitchen(db.get(outlets, outlet_id)) && isPrinterAwake(db, outlet_id, now);
      return { kitchen_print_owner: isKitchen ? 'kitchen' : 'cashier' };
    },
  );

  route.post(
    '/v1/kitchen/print/fallback-claim',
    {
      who: { everybody: 'Whichever till has a printer stands in for the kitchen’s device.' },
      body: FallbackClaim,
      answer: FallbackClaimed,
    },
    ({ db, body, now }) => {
      const job = db.get(kitchenPrints, body.job_id);
      // An ended or held job gives null instead of a refusal, so of two tills asking for the same
      // ticket the later one just learns that it has nothing to print. No lease is written then.
      const view = job.ended_at || isHeld(job, now) ? null : viewOf(db, job, now);
      if (view) lease(db, job, body.device_id, now);
      return { job: view };
    },
  );

  route.post(
    '/v1/kitchen/print/dismiss',
    { who: { everybody: 'Whoever has told the kitchen.' }, body: DismissPrint },
    ({ db, body, now }) => void endJob(db, db.get(kitchenPrints, body.job_id), now),
  );

  route.post(
    '/v1/kitchen/print/round-printed',
    { who: { everybody: 'A till that sent a round and printed it, too.' }, body: RoundPrinted },
    (call) => {
      const { db, body, now } = call;
      const job = db.first(kitchenPrints, { outlet_id: body.outlet_id, round: body.round });
      // Whoever prints it just now can't be held back.
      const isElsewhere = job && (job.ended_at || isHeld(job, now));
      if (job && !isElsewhere) endJob(db, job, now);
      // Also reached when the round has no job at all. If the job was ended or is held, the number
      // stays as it is.
      if (body.number && !isElsewhere) callBy(call, body.round, body.number);
    },
  );

  route.post(
    '/v1/kitchen/print/number-on-paper',
    {
      who: { everybody: 'A till that couldn’t wait for the number of what it has sold.' },
      body: RoundNumber,
      answer: CalledNumber,
    },
    (call) => {
      const { db, body } = call;
      // One of the three is enough: somebody has taken the ticket, it has ended, or a line of it
      // is printed. The number from the receipt is then ignored and the answer names the one
      // already in use.
      const job = db.first(kitchenPrints, { round: body.round });
      // What the cooks have on paper counts.
      const isOnPaper = job && (job.holder_id ?? job.ended_at ?? job.printed_ids[0]);
      return { called: callBy(call, body.round, isOnPaper ? undefined : body.number) };
    },
  );
});

/** Answers by which number the kitchen calls whoever has ordered with this event, if it makes them anything. */
function callBy(call: BusinessCall, client_event_id: string, number: string | undefined): string | undefined {
  const { db } = call;
  const order = db.first(orders, { client_event_id });
  const isMade = ({ kitchen_station }: OrderItemRow) => !isNotMade(kitchen_station);
  // Returns before anything is written, so an order with nothing to make never gets a kitchen
  // number.
  if (!order || !db.list(orderItems, { order_id: order.id }).some(isMade)) return undefined;
  // The first number given stays: once `kitchen_number` is set, a later one changes nothing. One
  // equal to the order's own number isn't stored either.
  const isNew = number && number !== order.order_number && !order.kitchen_number;
  return calledNumber(isNew ? changeOrder(call, order, { kitchen_number: number }) : order);
}

const holderOf = ({ caller, body }: BusinessCall & { body: PrintJobIds }): string =>
  caller.device?.id ?? body.device_id ?? refuse(422, 'device_id_required');

function jobsOf({ db, caller, body }: BusinessCall & { body: PrintJobIds }): KitchenPrintRow[] {
  const { device } = caller;
  // All jobs are read and checked before the caller's loop starts, so a single job of another
  // outlet refuses the request before any is changed.
  const jobs = body.job_ids.map((id) => db.get(kitchenPrints, id));
  if (device && jobs.some(({ outlet_id }) => outlet_id !== device.outlet_id))
    refuse(403, 'outlet_not_accessible');
  return jobs;
}
