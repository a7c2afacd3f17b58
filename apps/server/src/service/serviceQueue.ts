import {
  CallQueueEntry,
  EndQueueEntry,
  JoinQueue,
  QueueEntry,
  QueueEntryAnswer,
  RestoreQueueEntry,
} from '@meradin/wire/service/serviceQueue';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { devices } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Change } from '../core/store/table.ts';
import { table } from '../core/store/table.ts';
import { tillTime } from '../core/tillTime.ts';
import { customers } from '../customers/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';

export const queueEntries = table('service_queue', QueueEntry, {
  indexes: [['outlet_id', 'business_date']],
});

const HIGHEST = 9999;
const answer = QueueEntryAnswer;
const who: Callers = { canWithPin: 'antrian.manage' };

export const serviceQueueRoutes = resource('service_queue', (route) => {
  route.post('/v1/service-queue', { who, fromQueue: true, body: JoinQueue, answer }, (call) => {
    const { db, body, now, publish } = call;
    const outlet = db.get(outlets, body.outlet_id);
    const joined_at = tillTime(body.joined_at, now);
    const business_date = businessDate(outlet, joined_at);
    const last = db.first(queueEntries, { outlet_id: outlet.id, business_date }, { order: '-queue_no' });
    const entry = db.insert(queueEntries, {
      ...body,
      joined_at,
      business_date,
      queue_no: body.queue_no ?? Math.min((last?.queue_no ?? 0) + 1, HIGHEST),
      customer_id: body.customer_id ? (db.find(customers, body.customer_id)?.id ?? null) : null,
      wanted_item_ids: body.wanted_item_ids ?? [],
      status: 'waiting',
    });
    publish(outlet.id, { kind: 'antrian_changed' });
    return { entry };
  });

  route.post(
    '/v1/service-queue/:queue_entry_id/call',
    { who, fromQueue: true, body: CallQueueEntry, answer },
    (call) => {
      const { db, params, body, now } = call;
      const entry = db.get(queueEntries, params.queue_entry_id);
      if (entry.status === 'called') refuse(409, 'queue_already_called', { entry });
      return change(call, entry, {
        status: 'called',
        called_at: tillTime(body.called_at, now),
        called_staff_id: body.staff_id ?? null,
        called_device_id: body.device_id ? db.get(devices, body.device_id).id : null,
        ended_at: null,
        end_reason: null,
      });
    },
  );

  route.post(
    '/v1/service-queue/:queue_entry_id/end',
    { who, fromQueue: true, body: EndQueueEntry, answer },
    (call) => {
      const { db, params, body, now } = call;
      const entry = db.get(queueEntries, params.queue_entry_id);
      // The sale has served them.
      if (entry.status === 'served') return { entry };
      return change(call, entry, { status: body.status, ended_at: now, end_reason: body.reason ?? null });
    },
  );

  route.post(
    '/v1/service-queue/:queue_entry_id/restore',
    { who, fromQueue: true, body: RestoreQueueEntry, answer },
    (call) =>
      change(call, call.db.get(queueEntries, call.params.queue_entry_id), {
        status: 'waiting',
        ended_at: null,
        end_reason: null,
        called_at: null,
        called_staff_id: null,
        called_device_id: null,
      }),
  );
});

function change(call: BusinessCall, { id, outlet_id }: QueueEntry, to: Change<QueueEntry>): QueueEntryAnswer {
  call.publish(outlet_id, { kind: 'antrian_changed' });
  return { entry: call.db.update(queueEntries, id, to) };
}
