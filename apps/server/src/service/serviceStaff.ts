import { Time } from '@meradin/wire/fields';
import {
  BusinessDate,
  PutServiceStaff,
  PutStaffAnswer,
  ServiceStaff,
  ServiceStaffList,
  ServiceStaffQuery,
  StaffDay,
} from '@meradin/wire/service/serviceStaff';
import Type from 'typebox';
import type { Callers } from '../core/callers.ts';
import { users } from '../core/identity.ts';
import { requireOwnRight } from '../core/ownRight.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { tillTime } from '../core/tillTime.ts';
import { outlets } from '../outlet/outlets.ts';

export const serviceStaff = table(
  'service_staff',
  Type.Object({
    ...ServiceStaff.properties,
    /** When the device made the change that the row shows. */
    client_updated_at: Time,
  }),
  { indexes: [['outlet_id']] },
);

const staffOf = ({ client_updated_at: _changed, ...staff }: RowOf<typeof serviceStaff>) => staff;

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;
const needs = 'service.staff.manage';
const who: Callers = { can: needs };

export const serviceStaffRoutes = resource('service_staff', (route) => {
  route.get(
    '/v1/service-staff',
    {
      who: { everybody: 'Queue, calendar and reports name who serves.' },
      query: ServiceStaffQuery,
      answer: ServiceStaffList,
    },
    ({ db, query }) => ({
      staff: db.list(serviceStaff, { outlet_id: db.get(outlets, query.outlet_id).id }).map(staffOf),
    }),
  );

  route.put(
    '/v1/service-staff/:service_staff_id',
    { who, fromQueue: true, body: PutServiceStaff, answer: PutStaffAnswer },
    (call) => {
      requireOwnRight(call, needs);
      const { db, params, body, now } = call;
      const id = params.service_staff_id;
      if (!UUID.test(id)) refuse(400, 'invalid_request', { fields: ['id'] });
      db.get(outlets, body.outlet_id);
      const user_id = body.user_id ? db.get(users, body.user_id).id : body.user_id;
      const change = { ...body, user_id, client_updated_at: tillTime(body.client_updated_at, now) };
      const known = db.find(serviceStaff, id);
      if (!known) {
        const added = db.insert(serviceStaff, { ...change, id, linked_owner: false, days: [] });
        return { applied: true, staff: staffOf(added) };
      }
      // Another device has changed the person since.
      const applied = known.client_updated_at <= change.client_updated_at;
      return { applied, staff: staffOf(applied ? db.update(serviceStaff, id, change) : known) };
    },
  );

  route.post('/v1/service-staff/:service_staff_id/archive', { who, fromQueue: true }, (call) => {
    requireOwnRight(call, needs);
    const { db, params, now } = call;
    db.update(serviceStaff, params.service_staff_id, { archived_at: now });
  });

  route.post('/v1/service-staff/:service_staff_id/restore', { who, fromQueue: true }, (call) => {
    requireOwnRight(call, needs);
    const { db, params } = call;
    db.update(serviceStaff, params.service_staff_id, { archived_at: null });
  });

  route.put('/v1/service-staff/:service_staff_id/day', { who, fromQueue: true, body: StaffDay }, (call) => {
    requireOwnRight(call, needs);
    const { db, params, body } = call;
    const { id, days } = db.get(serviceStaff, params.service_staff_id);
    db.update(serviceStaff, id, { days: [...withoutDay(days, body.business_date), body] });
  });

  const query = Type.Object({ business_date: BusinessDate });
  route.delete('/v1/service-staff/:service_staff_id/day', { who, fromQueue: true, query }, (call) => {
    requireOwnRight(call, needs);
    const { db, params, query } = call;
    const { id, days } = db.get(serviceStaff, params.service_staff_id);
    db.update(serviceStaff, id, { days: withoutDay(days, query.business_date) });
  });
});

const withoutDay = (days: StaffDay[], date: string) =>
  days.filter(({ business_date }) => business_date !== date);
