import type { BusinessTypeSlug } from '@meradin/domain/outlet/businessType';
import { asServicePayTiming, DEFAULT_SERVICE_MIN, isPaidFirst } from '@meradin/domain/service/queueTimes';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import type { BusySpan, BusyTime } from './busyTime.ts';
import { minutesServed } from './minutesServed.ts';

const MINUTE_MS = 60_000;
/** Nobody works on one thing for longer without a break. */
const LONGEST_MS = 12 * 60 * MINUTE_MS;

/** Where people pay before they lie down. Elsewhere a ticket that is paid at once was typed after the work. */
const LYING_DOWN: BusinessTypeSlug[] = [
  ...(['spa_pijat', 'refleksi', 'bekam_akupuntur', 'fisioterapi', 'klinik_kecantikan'] as const),
];
const PAID_FIRST: ReadonlySet<string | undefined> = new Set(LYING_DOWN);

/**
 * Of people who work on what a customer has left here, or serve somebody who paid first and came neither by appointment
 * nor out of the queue.
 */
export function workInHand(db: Db, { outletId, from, until }: BusySpan): BusyTime[] {
  const outlet = db.get(outlets, outletId);
  if (outlet.vertical !== 'service') return [];
  const timing = asServicePayTiming(outlet.service_pay_timing);
  const paysFirst = timing === 'pay_first' || (!timing && PAID_FIRST.has(outlet.business_type));
  const since = new Date(Date.parse(from) - LONGEST_MS).toISOString();
  const work = db.select<{ id: string; begun: string | null; paid: string | null }>(
    `SELECT id, status_changed_at AS begun, NULL AS paid FROM titipan_states
      WHERE outlet_id = :outlet AND kind = 'dropoff' AND status = 'started'
        AND status_changed_at > :since AND status_changed_at <= :until
     UNION ALL SELECT id, NULL, closed_at FROM orders
      WHERE :paysFirst AND outlet_id = :outlet AND closed_at > :since AND closed_at <= :until
        AND status = 'closed' AND kind IS NULL AND titipan IS NULL
        AND id NOT IN (SELECT order_id FROM service_queue WHERE outlet_id = :outlet AND order_id IS NOT NULL)`,
    { outlet: outletId, since, until, paysFirst: paysFirst ? 1 : 0 },
  );
  const served = minutesServed(
    db,
    work.map(({ id }) => id),
  );
  return work.flatMap(({ id, begun, paid }) => {
    const { orderedAt, minutes } = served(id);
    const start = orderedAt && (begun ?? orderedAt);
    if (!start || (paid && !isPaidFirst(timing, Date.parse(start), Date.parse(paid)))) return [];
    return [...minutes].flatMap(([staff_id, known]) => {
      // Somebody has begun with what was left here, however long it takes.
      const taken = known || (begun ? DEFAULT_SERVICE_MIN : 0);
      const end = new Date(Date.parse(start) + taken * MINUTE_MS).toISOString();
      return taken > 0 && end > from ? [{ of: id, staff_id, from: start, until: end }] : [];
    });
  });
}
