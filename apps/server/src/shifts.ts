import {
  ActiveShift,
  ActiveShiftQuery,
  ClosedShift,
  CloseShift,
  JoinShift,
  NewTillMovement,
  OpenShift,
  type RunningShift,
  Shift,
  TillMovement,
} from '@meradin/wire/shifts';
import { authorOf, permit } from './approvals.ts';
import { closeShift } from './closeShift.ts';
import { devices, users } from './core/identity.ts';
import { refuse } from './core/refusal.ts';
import { resource } from './core/resource.ts';
import type { Db } from './core/store.ts';
import { outlets } from './outlets.ts';
import { openShiftAt, type ShiftRow, shiftDevices, shifts, tillMovements } from './shiftRows.ts';
import { tillTime } from './tillTime.ts';

export const shiftRoutes = resource('shifts', (route) => {
  route.post('/v1/shifts', { body: OpenShift, answer: Shift }, (call) => {
    const { db, body, now } = call;
    const outlet = db.get(outlets, body.outlet_id);
    const device = db.get(devices, body.device_id);
    const running = openShiftAt(db, outlet.id);
    if (running && worksOn(db, running, device.id)) refuse(409, 'shift_already_open');
    if (running) refuse(409, 'outlet_shift_already_open', { ...runningView(db, running) });
    const shift = db.insert(shifts, {
      outlet_id: outlet.id,
      device_id: device.id,
      cashier_user_id: authorOf(call, body.cashier_user_id).id,
      opening_float: body.opening_float,
      opened_at: tillTime(body.client_created_at, now),
      cash_count_skipped: false,
      is_end_of_day: false,
    });
    db.insert(shiftDevices, { shift_id: shift.id, device_id: device.id, joined_at: now });
    return shiftView(db, shift, device.id);
  });

  route.get(
    '/v1/shifts/active',
    { query: ActiveShiftQuery, answer: ActiveShift, who: ['account', 'staff', 'device'] },
    ({ db, query: { device_id } }) => {
      const shift = db
        .list(shiftDevices, { device_id }, { order: '-joined_at' })
        .map(({ shift_id }) => db.get(shifts, shift_id))
        .find(({ closed_at }) => closed_at === null);
      return { shift: shift ? shiftView(db, shift, device_id) : null };
    },
  );

  route.post('/v1/shifts/:id/join', { body: JoinShift, answer: Shift }, (call) => {
    const { db, body, params, now } = call;
    const shift = openShift(db, params.id);
    const device = db.get(devices, body.device_id);
    if (!worksOn(db, shift, device.id)) {
      db.insert(shiftDevices, { shift_id: shift.id, device_id: device.id, joined_at: now });
    }
    if (body.opening_float) {
      db.insert(tillMovements, {
        shift_id: shift.id,
        type: 'pay_in',
        amount: body.opening_float,
        reason: '',
        purpose: { kind: 'opening_float' },
        actor_user_id: authorOf(call, body.cashier_user_id).id,
        created_at: now,
        client_event_id: body.client_event_id,
        device_id: device.id,
      });
    }
    return shiftView(db, shift, device.id);
  });

  route.post('/v1/shifts/:id/close', { body: CloseShift, answer: ClosedShift }, (call) =>
    closeShift(call, openShift(call.db, call.params.id), call.body),
  );

  route.post('/v1/shifts/:id/till-movements', { body: NewTillMovement, answer: TillMovement }, (call) => {
    const { db, body, params, now } = call;
    const shift = openShift(db, params.id);
    const { queued: _queued, client_created_at, actor_authenticated_offline, ...movement } = body;
    const actor = authorOf(call, body.actor_user_id);
    const approval =
      body.type === 'pay_out'
        ? permit(
            call,
            actor,
            {
              capability: 'cash.pay_out',
              subject: shift.id,
              approverId: body.manager_override_user_id,
              decidedOffline: actor_authenticated_offline,
            },
            'capability_denied',
          )
        : null;
    return db.insert(tillMovements, {
      ...movement,
      shift_id: shift.id,
      actor_user_id: actor.id,
      manager_override_user_id: approval?.approver.id,
      created_at: tillTime(client_created_at, now),
    });
  });
});

function openShift(db: Db, id: string): ShiftRow {
  const shift = db.find(shifts, id) ?? refuse(404, 'shift_not_found');
  return shift.closed_at ? refuse(409, 'shift_already_closed') : shift;
}

const worksOn = (db: Db, shift: ShiftRow, device_id: string): boolean =>
  db.first(shiftDevices, { shift_id: shift.id, device_id }) !== undefined;

const shiftView = (db: Db, shift: ShiftRow, device_id: string): Shift => ({
  id: shift.id,
  outlet_id: shift.outlet_id,
  device_id,
  cashier_user_id: shift.cashier_user_id,
  cashier_name: db.get(users, shift.cashier_user_id).display_name,
  opening_float: shift.opening_float,
  opened_at: shift.opened_at,
  joined: shift.device_id !== device_id,
  device_count: db.list(shiftDevices, { shift_id: shift.id }).length,
});

function runningView(db: Db, shift: ShiftRow): RunningShift {
  const { cashier_name, device_count } = shiftView(db, shift, shift.device_id);
  const [sold] = db.select<{ tx_count: number; sales_total: number }>(
    `SELECT COUNT(DISTINCT orders.id) AS tx_count, COALESCE(SUM(amount), 0) AS sales_total
    FROM payments JOIN orders ON orders.id = payments.order_id
    WHERE shift_id = :shift AND status = 'closed'`,
    { shift: shift.id },
  );
  return { shift_id: shift.id, cashier_name, opened_at: shift.opened_at, device_count, ...sold! };
}
