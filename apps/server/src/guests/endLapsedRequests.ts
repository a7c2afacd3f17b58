import type { TimedCall } from '../core/timer.ts';
import { siteRequests } from './siteRows.ts';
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
