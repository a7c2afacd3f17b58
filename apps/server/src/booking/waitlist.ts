import { HOLD_LATE_MS } from '@meradin/domain/booking/holds';
import {
  CallWaitlistEntry,
  NewWaitlistEntry,
  SetWaitlistStatus,
  Waitlist,
  WaitlistEntry,
  WaitlistQuery,
} from '@meradin/wire/booking/waitlist';
import { happenedAt } from '../core/happenedAt.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { customers } from '../customers/rows.ts';
import { dayBegan } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { floorTables } from '../tables/tables.ts';
import { refuseSeated } from './refuseSeated.ts';
import { waitlistEntries } from './rows.ts';

const who = { can: 'sales.order.create' } as const;
const tells = 'tables_changed';

export const waitlistRoutes = resource('waitlist_entries', (route) => {
  route.get(
    '/v1/waitlist',
    { who: { can: 'reservation.view' }, query: WaitlistQuery, answer: Waitlist },
    ({ db, now, query: { outlet_id, status = 'waiting', with_seated } }) => {
      const outlet = db.get(outlets, outlet_id);
      const { id } = outlet;
      // Nobody waits overnight: who was never seated or taken off the list has gone home.
      const today = dayBegan(outlet, now);
      const asked = db
        .list(waitlistEntries, { outlet_id: id, status }, { order: 'created_at' })
        .filter(({ created_at }) => created_at >= today);
      if (!with_seated) return { waitlist: asked };
      const since = new Date(Date.parse(now) - HOLD_LATE_MS).toISOString();
      const seated = db.where(
        waitlistEntries,
        `outlet_id = :outlet AND status = 'seated' AND seated_at > :since ORDER BY created_at`,
        { outlet: id, since },
      );
      return { waitlist: [...asked, ...seated] };
    },
  );

  route.post(
    '/v1/waitlist',
    { who, tells, body: NewWaitlistEntry, answer: WaitlistEntry },
    ({ db, body }) => {
      const { client_event_id: _event, ...guests } = body;
      return db.insert(waitlistEntries, {
        ...guests,
        outlet_id: db.get(outlets, body.outlet_id).id,
        contact_name: body.contact_name.trim(),
        customer_id: db.find(customers, body.customer_id)?.id || null,
        status: 'waiting',
      });
    },
  );

  route.patch(
    '/v1/waitlist/:waitlist_id/status',
    { who, tells, fromQueue: true, body: SetWaitlistStatus, answer: WaitlistEntry },
    ({ db, now, params, body, isFromQueue }) => {
      const before = db.get(waitlistEntries, params.waitlist_id);
      // A queue only tells who has sat down.
      if (isFromQueue && body.status !== 'seated') refuse(409, 'waitlist_not_waiting');
      const table = body.seated_table_id ? db.get(floorTables, body.seated_table_id) : null;
      if (table && table.outlet_id !== before.outlet_id) refuse(422, 'table_unknown');
      const seated_table_id = table?.id ?? null;
      if (before.status === body.status && before.seated_table_id === seated_table_id) return before;
      const moves = table && before.seated_at && body.moved_from === before.seated_table_id;
      if (moves && before.status === 'seated' && body.status === 'seated')
        return db.update(waitlistEntries, before.id, { seated_table_id });
      // Another till may have been quicker. Only who waits can sit down or leave.
      if (body.status !== 'waiting' && before.status !== 'waiting') {
        refuseSeated(db, before.contact_name, before.seated_table_id);
        refuse(409, 'waitlist_not_waiting');
      }
      const seated_at = body.status === 'seated' ? now : null;
      return db.update(waitlistEntries, before.id, { status: body.status, seated_table_id, seated_at });
    },
  );

  route.delete('/v1/waitlist/:waitlist_id', { who, tells }, ({ db, params }) => {
    const { id, status } = db.get(waitlistEntries, params.waitlist_id);
    // Another till may have seated them.
    if (status === 'waiting') db.update(waitlistEntries, id, { status: 'cancelled' });
  });

  route.post(
    '/v1/waitlist/:waitlist_id/call',
    { who, tells, fromQueue: true, body: CallWaitlistEntry, answer: WaitlistEntry },
    (call) => {
      const { db, params, body } = call;
      const { id, status } = db.get(waitlistEntries, params.waitlist_id);
      if (status !== 'waiting') refuse(409, 'waitlist_not_waiting');
      return db.update(waitlistEntries, id, { called_at: happenedAt(call, body.called_at) });
    },
  );
});
