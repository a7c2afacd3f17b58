import { CallWaitlistEntry, WaitlistEntry } from '@meradin/wire/waitlist';
import { resource } from './core/resource.ts';
import { table } from './core/table.ts';
import { tillTime } from './tillTime.ts';

export const waitlistEntries = table('waitlist_entries', WaitlistEntry, { indexes: [['outlet_id']] });

export const waitlistRoutes = resource('waitlist_entries', (route) => {
  route.post(
    '/v1/waitlist/:id/call',
    { body: CallWaitlistEntry, answer: WaitlistEntry },
    ({ db, params, body, now }) => {
      const { id } = db.get(waitlistEntries, params.id);
      return db.update(waitlistEntries, id, { called_at: tillTime(body.called_at, now) });
    },
  );
});
