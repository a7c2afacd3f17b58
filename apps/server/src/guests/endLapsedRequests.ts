import type { TimedCall } from '../core/timer.ts';
import { siteRequests, siteSettings } from './siteRows.ts';
import { isForgotten } from './siteView.ts';

/** What nobody has answered doesn't stay among the open requests for ever. */
export const endLapsedRequests = {
  name: 'end unanswered web requests',
  run({ db, now, publish }: TimedCall): void {
    const over = db.list(siteRequests, { status: 'open' }).filter((request) => isForgotten(request, now));
    for (const { id } of over) db.update(siteRequests, id, { status: 'expired' });
    for (const id of new Set(over.map(({ outlet_id }) => outlet_id))) {
      publish(id, { kind: 'site_requests_changed' });
    }
  },
};

/** The page takes orders again on the day after a busy one. */
export const endPauses = {
  name: 'end pauses of web orders',
  run({ db, now, publish }: TimedCall): void {
    for (const { id } of db.where(siteSettings, 'paused AND paused_until <= :now', { now })) {
      db.update(siteSettings, id, { paused: false, paused_until: null });
      publish(id, { kind: 'site_requests_changed' });
    }
  },
};
