import type { TimedCall } from '../core/timer.ts';
import { outlets } from '../outlet/outlets.ts';
import { isStale, overdueJobs } from './printJobs.ts';

/** Nobody has printed them: the outlet's tills hear of it at once. */
export const tellOverduePrints = {
  name: 'tell of late kitchen tickets',
  run({ db, now, publish }: TimedCall): void {
    for (const { id } of db.list(outlets, { archived_at: null })) {
      const isNews = overdueJobs(db, id, now).some((job) => !isStale(job, now));
      if (isNews) publish(id, { kind: 'kitchen_overdue' });
    }
  },
};
