import type { KelasEnrolment, KelasSession } from '@meradin/wire/classes/classes';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { memberships } from '../membership/rows.ts';
import { paketLots } from '../packs/rows.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import type { PayerOf } from './payers.ts';
import { placePrices, takenAt } from './placePrice.ts';
import { classEnrolments, classPayments, type EnrolmentRow, type SessionRow } from './rows.ts';

/** As tills read it, with what pays for each place as things stand now. */
export function sessionOf(db: Db, row: SessionRow, payerOf: PayerOf): KelasSession {
  const {
    promotes: _promotes,
    late_cancel_min: _min,
    no_show_paket: _missed,
    late_cancel_paket: _late,
    ...session
  } = row;
  const instructor = db.find(serviceStaff, row.instructor_staff_id);
  const priceFrom = placePrices(db, row);
  return {
    ...session,
    status: row.status === 'scheduled' ? 'scheduled' : 'cancelled',
    price_minor: priceFrom(new Date().toISOString()),
    instructor_user_id: instructor?.user_id ?? null,
    instructor_name: instructor?.nickname || instructor?.name || '',
    enrolments: db.list(classEnrolments, { class_session_id: row.id }).map((each) => ({
      ...enrolmentOf(db, row, { ...each, ...payerOf(each) }),
      price_minor: priceFrom(takenAt(each)),
    })),
  };
}

function enrolmentOf(db: Db, { class_item_id }: SessionRow, row: EnrolmentRow): KelasEnrolment {
  const {
    outlet_id: _outlet,
    class_session_id: _session,
    reminded_at: _reminded,
    missed: _missed,
    is_concluded: _concluded,
    guest_name,
    created_at: _since,
    ...enrolment
  } = row;
  const lot = db.find(paketLots, row.lot_id);
  const membership = db.find(memberships, row.membership_id);
  return {
    ...enrolment,
    paid_with: lot?.package_name ?? membership?.plan_name ?? '',
    until: membership?.ends_on ?? null,
    name: db.find(customers, row.customer_id)?.name || guest_name,
    order_id: db.first(classPayments, { enrolment_id: row.id })?.order_id ?? null,
    sessions_left:
      lot?.contents.find(({ content_item_id }) => content_item_id === class_item_id)?.sessions_left ?? null,
  };
}
