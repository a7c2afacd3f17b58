/*
 * Runs the line of waiting customers at an outlet: tills let people join it, call them, end their
 * wait or put them back, and a sale ends the wait through serveQueued. Calling, ending and
 * restoring meet in change, which leaves served entries as they are. Requests may come late out of
 * a till's queue, so times, numbers and status are weighed against what the row says by then.
 * After a write, told announces the entry to its outlet and answers with it. The reading route
 * stores nothing and works out its view afresh from entries, staff times and busy tills.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { nextQueueNo } from '@meradin/domain/service/queue';
import {
  CallQueueEntry,
  EndQueueEntry,
  JoinQueue,
  type QueueEntry,
  QueueEntryAnswer,
  QueueQuery,
  QueueSettings,
  QueueView,
  RestoreQueueEntry,
  TellBusy,
} from '@meradin/wire/service/serviceQueue';
import { standingLines } from '../bills/lines.ts';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { devices, users } from '../core/identity.ts';
import { keepNewest } from '../core/newestWord.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { lookUp } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import type { Change } from '../core/store/table.ts';
import { customers } from '../customers/rows.ts';
import { openDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { titipanStates } from '../titipan/rows.ts';
import { busyAtTills, tellBusy } from './busyTills.ts';
import { type QueueRow, queueEntries, queueSettings } from './queueRows.ts';
import { queueTimes } from './queueTimes.ts';
import { workInHand } from './workInHand.ts';

const answer = QueueEntryAnswer;
const who: Callers = { canWithPin: 'antrian.manage' };
/**
 * Both a new entry and a restored one get these values. The nulls matter for restoring: they wipe
 * the earlier call and end, so that the entry can be called again as if for the first time.
 */
const WAITING = {
  status: 'waiting' as const,
  called_at: null,
  called_staff_id: null,
  called_device_id: null,
  ended_at: null,
  end_reason: null,
};
/**
 * The bound itself is allowed: 9000 passes, 9001 is refused, and so is 0.
 */
const HIGHEST_START = 9000;

export const serviceQueueRoutes = resource('service_queue', (route) => {
  route.get('/v1/service-queue', { who, query: QueueQuery, answer: QueueView }, ({ db, query, now }) => {
    const outlet = db.get(outlets, query.outlet_id);
    const business_date = openDate(outlet, now);
    const view = entryView(db);
    const called = db.list(queueEntries, { outlet_id: outlet.id, status: 'called' });
    // Counted back 24 hours from now, not from the start of the business date: at 10:00 on the
    // 20th it reaches to 10:00 on the 19th.
    const dayAgo = new Date(Date.parse(now) - 86_400_000).toISOString();
    const times = queueTimes(db, { outletId: outlet.id, from: dayAgo, until: now, now });
    const entries = db.list(queueEntries, { outlet_id: outlet.id, business_date });
    const leftAs = lookUp(db, titipanStates, entries, ({ order_id }) => order_id);
    // Holds the ids of entries whose order has a titipan state. It decides twice below: these
    // entries name nobody as serving, and the staff times that belong to them move to the busy
    // list.
    const isLeft = new Set(entries.flatMap(({ id, order_id }) => (leftAs(order_id) ? id : [])));
    const servedBy = ({ id, status }: QueueRow) => {
      // Their things are here, and they may not have paid: who works on those is only busy.
      if (isLeft.has(id)) return { served_by: [] };
      // Several people may serve one entry, each with their own end. Without a match the function
      // returns false, and spreading false adds no served_by key at all, unlike the empty list
      // above.
      const own = status === 'served' ? times.filter(({ of }) => of === id) : [];
      return own.length > 0 && { served_by: own.map(({ staff_id, until }) => ({ staff_id, until })) };
    };
    // An entry called on an earlier date and never ended stays visible as stale_open, since
    // endOldWaits closes only those still waiting. In paid_elsewhere are served entries of the
    // last seven days whose closed order came from another till than the one that called. Without
    // a calling till the SQL comparison yields NULL, so such an entry is left out. Busy people
    // known from their work carry a null device_id, because no till reported them.
    return {
      business_date,
      number_start: startOf(db, outlet.id),
      entries: entries.map((entry) => ({ ...view(entry), ...servedBy(entry) })),
      stale_open: called.filter((entry) => entry.business_date < business_date).map(view),
      paid_elsewhere: db
        .where(
          queueEntries,
          `outlet_id = :outlet AND business_date >= :since AND status = 'served' AND EXISTS (
            SELECT 1 FROM orders
              WHERE orders.id = order_id AND orders.status = 'closed' AND orders.titipan IS NULL
                AND orders.device_id <> called_device_id)`,
          { outlet: outlet.id, since: addDays(business_date, -7) },
        )
        .map((entry) => ({
          ...view(entry),
          paid_items: standingLines(db, entry.order_id!).map(({ item_id, quantity }) => ({
            item_id,
            quantity,
          })),
        })),
      busy: [
        ...busyAtTills(outlet.id).map((person) => ({
          ...person,
          device_name: nameOfTill(db, person.device_id),
        })),
        ...[
          ...times.filter(({ of, until }) => isLeft.has(of) && until > now),
          ...workInHand(db, { outletId: outlet.id, from: now, until: now, now }),
        ].map(({ staff_id, from: since, until: est_until }) => ({
          staff_id,
          since,
          est_until,
          device_id: null,
        })),
      ],
    };
  });

  route.put('/v1/service-queue/busy', { who, body: TellBusy }, ({ db, body, publish }) => {
    // What tills tell is kept beside the data, where nothing keeps businesses apart.
    db.get(outlets, body.outlet_id);
    db.get(devices, body.device_id);
    // The event goes out only if tellBusy returns something truthy, so a report that it answers
    // with false wakes no other screen.
    if (tellBusy(body)) publish(body.outlet_id, { kind: 'antrian_changed' });
  });

  route.patch(
    '/v1/outlets/:outlet_id/service-queue-settings',
    { who: { can: 'settings.outlet.manage' }, body: QueueSettings, answer: QueueSettings },
    ({ db, params, body, publish }) => {
      const { number_start } = body;
      if (number_start < 1 || number_start > HIGHEST_START) {
        refuse(422, 'queue_number_start_invalid', { fields: ['number_start'] });
      }
      // The settings row takes the outlet's own id, which is how startOf finds it again and why an
      // outlet has one row at most.
      const { id } = db.get(outlets, params.outlet_id);
      db.put(queueSettings, { id, number_start });
      publish(id, { kind: 'antrian_changed' });
      return { number_start };
    },
  );

  route.post('/v1/service-queue', { who, fromQueue: true, body: JoinQueue, answer }, (call) => {
    const { db, body, now } = call;
    const outlet = db.get(outlets, body.outlet_id);
    // Two clocks are at work from here: the entry belongs to the business date on which the person
    // joined, while old waits are closed by the date that it is now.
    const joined_at = happenedAt(call, body.joined_at);
    const business_date = openDate(outlet, joined_at);
    endOldWaits(db, outlet.id, openDate(outlet, now), now);
    const entries = db.list(queueEntries, { outlet_id: outlet.id, business_date });
    // The entry's own id is left out, or a join that is sent twice would collide with itself.
    const isTaken = entries.some(({ id, queue_no }) => queue_no === body.queue_no && id !== body.id);
    const known = db.find(queueEntries, body.id);
    if (known && known.outlet_id !== outlet.id) refuse(403, 'outlet_not_accessible');
    // The same id again means a repeated join, so nothing is inserted. If the server gave 7 but
    // the till, being offline, told them 5, the row changes to 5 and its flags are set anew;
    // otherwise the stored entry is the answer.
    if (known) {
      // The till had told them its own number before it heard this one.
      const isOther = body.offline && body.queue_no !== undefined && body.queue_no !== known.queue_no;
      return isOther
        ? told(
            call,
            db.update(queueEntries, known.id, {
              queue_no: body.queue_no!,
              flags: isTaken ? ['number_collided'] : [],
            }),
          )
        : { entry: entryView(db)(known) };
    }
    // Whoever was told a number without the server keeps it, also where somebody else has it.
    const isTold = body.queue_no !== undefined && (body.offline || !isTaken);
    // Suppose 12 is taken: sent online, it gives way to nextQueueNo; sent offline, it stays 12 and
    // is flagged number_collided. Without any number sent, nextQueueNo chooses, offline or not.
    const queue_no = isTold ? body.queue_no! : nextQueueNo({ entries, number_start: startOf(db, outlet.id) });
    // These three describe the request and not the person, and must be taken out before the rest
    // is spread into the row.
    const { client_event_id: _id, queued: _queued, offline: _offline, ...about } = body;
    // The order of the spreads counts: what is worked out here stands after the body and replaces
    // what was sent. A customer who can't be found becomes null, so that the person still gets a
    // place.
    const entry = db.insert(queueEntries, {
      ...WAITING,
      ...about,
      joined_at,
      business_date,
      queue_no,
      order_id: null,
      customer_id: body.customer_id ? (db.find(customers, body.customer_id)?.id ?? null) : null,
      wanted_item_ids: body.wanted_item_ids ?? [],
      flags: isTold && isTaken ? ['number_collided'] : [],
    });
    return told(call, entry);
  });

  route.post(
    '/v1/service-queue/:queue_entry_id/call',
    { who, fromQueue: true, body: CallQueueEntry, answer },
    (call) => {
      const { db, params, body } = call;
      const entry = db.get(queueEntries, params.queue_entry_id);
      // The refusal carries the entry as it stands, so the second till can show who was quicker.
      if (entry.status === 'called') refuse(409, 'queue_already_called', { entry: entryView(db)(entry) });
      // They have left meanwhile, or were served: what comes late changes nothing.
      if (entry.status !== 'waiting') return { entry: entryView(db)(entry) };
      return change(call, entry, {
        status: 'called',
        called_at: happenedAt(call, body.called_at),
        called_staff_id: body.staff_id ?? null,
        called_device_id: body.device_id ? db.get(devices, body.device_id).id : null,
      });
    },
  );

  route.post(
    '/v1/service-queue/:queue_entry_id/end',
    { who, fromQueue: true, body: EndQueueEntry, answer },
    (call) => {
      const { db, params, body, now } = call;
      const entry = db.get(queueEntries, params.queue_entry_id);
      // The end is stamped with the server's now, whereas a call keeps the time at which it
      // happened. No status is checked here; change turns away served entries.
      return change(call, entry, { status: body.status, ended_at: now, end_reason: body.reason ?? null });
    },
  );

  route.post(
    '/v1/service-queue/:queue_entry_id/restore',
    { who, fromQueue: true, body: RestoreQueueEntry, answer },
    (call) => change(call, call.db.get(queueEntries, call.params.queue_entry_id), WAITING),
  );
});

/** Whoever was served stays so, whatever a till says later. */
function change(call: BusinessCall, entry: QueueRow, to: Change<QueueRow>): QueueEntryAnswer {
  const { db } = call;
  if (entry.status === 'served') return { entry: entryView(db)(entry) };
  // Call, end and restore give the same subject and entry id, so they are weighed as words about
  // one matter. This has to come before the update, or an outdated word would already be written.
  keepNewest(call, 'place in queue', entry.id);
  return told(call, db.update(queueEntries, entry.id, to));
}

function told({ db, publish }: BusinessCall, entry: QueueRow): QueueEntryAnswer {
  publish(entry.outlet_id, { kind: 'antrian_changed' });
  return { entry: entryView(db)(entry) };
}

const startOf = (db: Db, outletId: string): number => db.find(queueSettings, outletId)?.number_start ?? 1;

/** Tills have no names; people know them by whoever works there. */
export function nameOfTill(db: Db, deviceId: string): string | null {
  const userId = db.find(devices, deviceId)?.last_user_id;
  return db.find(users, userId)?.display_name || null;
}

const entryView = (db: Db) => {
  // Lives as long as one view, so a list with many entries from one till looks its name up once.
  // The check uses has, because a name of null is remembered too.
  const names = new Map<string, string | null>();
  return (entry: QueueRow): QueueEntry => {
    const till = entry.called_device_id;
    if (till && !names.has(till)) names.set(till, nameOfTill(db, till));
    return { ...entry, called_device_name: till ? names.get(till) : null };
  };
};

/** Whoever waited when the outlet closed has gone home. */
function endOldWaits(db: Db, outlet_id: string, today: string, now: string): void {
  for (const entry of db.list(queueEntries, { outlet_id, status: 'waiting' })) {
    if (entry.business_date < today)
      db.update(queueEntries, entry.id, { status: 'left', ended_at: now, end_reason: 'day_closed' });
  }
}

/** The sale ends their wait, whichever till thought otherwise; so does leaving something here. */
export function serveQueued(
  { db, publish, now }: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  { queue_entry_id }: { queue_entry_id?: string },
): void {
  // Who serves them may have them for a while yet.
  if (lines.some(({ staff }) => staff?.length)) publish(order.outlet_id, { kind: 'antrian_changed' });
  const entry = db.find(queueEntries, queue_entry_id);
  // A sale without a queue entry, or with one from another outlet, goes through and leaves the
  // queue alone. An entry that is already served keeps its first order. One that was marked as
  // left does become served, as this goes past change and keepNewest.
  if (!entry || entry.outlet_id !== order.outlet_id || entry.status === 'served') return;
  db.update(queueEntries, entry.id, {
    status: 'served',
    order_id: order.id,
    ended_at: order.closed_at ?? now,
  });
  publish(entry.outlet_id, { kind: 'antrian_changed' });
}
