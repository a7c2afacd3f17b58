import { CallWaitlistEntry, WaitlistEntry } from '@meradin/wire/booking/waitlist';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { tillTime } from '../core/tillTime.ts';

export const waitlistEntries = table('waitlist_entries', WaitlistEntry, { indexes: [['outlet_id']] });

export const waitlistRoutes = resource('waitlist_entries', (route) => {
  route.post(
    '/v1/waitlist/:waitlist_id/call',
    { who: { can: 'sales.order.create' }, fromQueue: true, body: CallWaitlistEntry, answer: WaitlistEntry },
    ({ db, params, body, now }) => {
      const { id } = db.get(waitlistEntries, params.waitlist_id);
      return db.update(waitlistEntries, id, { called_at: tillTime(body.called_at, now) });
    },
  );
});
