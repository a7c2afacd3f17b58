import { MissedRental, RecordedRental } from '@meradin/wire/rental/rentalCorrections';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { customers } from '../customers/rows.ts';
import { permit } from '../session/approvals.ts';
import { floorTables } from '../tables/tables.ts';
import { agreedTerms } from './agreedTerms.ts';
import { billTime, owedFor, priceAt } from './billTime.ts';
import { rentalUnits } from './configRows.ts';
import { billMinimum } from './minimum.ts';
import { usableLots } from './prepaid/lots.ts';
import { rentalSessions } from './rows.ts';
import { note, secondOf, whoPlays } from './session.ts';
import { billFor } from './start.ts';

const DAY = 86_400;

/** Somebody played, and no till said so in time: a manager writes it down, and it is owed like any other. */
export const missedRentalRoutes = resource('missed_rentals', (route) => {
  route.post(
    '/v1/rental/missed',
    { who: { asks: 'rental.session.missed' }, body: MissedRental, answer: RecordedRental },
    (call) => {
      const { db, body, now, user } = call;
      const unit = db.get(floorTables, body.table_id);
      permit(call, { subject: unit.id, capability: 'rental.session.missed' });
      const { client_event_id, started_at, stopped_at, mode, reason } = body;
      refuseOverlap(call, unit.id, body, secondOf(now));
      const memberId = body.member_customer_id ? db.get(customers, body.member_customer_id).id : null;
      const kuota_lot_ids = usableLots(db, body.kuota_lot_ids, {
        customerId: memberId,
        kelasId: db.find(rentalUnits, unit.id)?.kelas_id,
        at: started_at,
      });
      const agreed = agreedTerms(call, { ...body, kuota_lot_ids }, started_at);
      const guest_name = body.guest_name?.trim() || null;
      const bill = body.order_id
        ? { order_id: body.order_id }
        : { new: { client_event_id: `${client_event_id}:bill` } };
      const order = billFor(call, unit.outlet_id, bill, started_at, {
        table_id: unit.id,
        customer_id: memberId,
        customer_name: guest_name ?? undefined,
      });
      const session = db.insert(rentalSessions, {
        outlet_id: unit.outlet_id,
        table_id: unit.id,
        order_id: order.id,
        made_bill: !body.order_id,
        status: 'stopped',
        mode,
        package_id: body.package_id,
        member_customer_id: memberId,
        member_at_start: memberId !== null,
        guest_name,
        kuota_lot_ids,
        terms: { ...agreed.terms },
        snapshot: { ...agreed.snapshot },
        started_at,
        stopped_at,
      });
      const billed = { eventId: client_event_id, at: stopped_at };
      const time_line_ids = billTime(call, session, priceAt(db, session, stopped_at), billed);
      const payload = { time_line_ids, reason, by_user_id: user.id, missed: true };
      note(call, session, { client_event_id, type: 'stopped', at: stopped_at, payload }, { time_line_ids });
      billMinimum(call, order.id);
      return { order_id: order.id, amount: owedFor(db, time_line_ids) };
    },
  );
});

/** Nobody plays where others do. Says from when until when the unit was free around that time. */
function refuseOverlap(
  call: BusinessCall,
  table_id: string,
  { started_at, stopped_at }: Pick<MissedRental, 'started_at' | 'stopped_at'>,
  now: number,
): void {
  const playing = whoPlays(call, { table_id });
  const others = [...playing, ...call.db.list(rentalSessions, { table_id, status: 'stopped' })].filter(
    (other) => (other.stopped_at ?? now) > now - DAY,
  );
  const ended = others.flatMap((other) => other.stopped_at ?? []).filter((at) => at <= stopped_at);
  const min = Math.max(now - DAY, ...ended);
  const begun = others.map((other) => other.started_at).filter((at) => at >= min);
  const max = Math.min(now, ...begun);
  const isFree = min <= started_at && started_at < stopped_at && stopped_at <= max;
  if (!isFree) refuse(422, 'rental_start_out_of_range', { min, max });
}
