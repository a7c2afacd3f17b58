import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import type { AuditKind } from '@meradin/wire/transactions/orderAudit';
import Type from 'typebox';
import { outletOf } from './records.ts';
import type { Db } from './store/store.ts';
import { type NewRow, type RowOf, table } from './store/table.ts';

/** What an owner may want to look into: money that went back, approvals, figures that don't agree. */
export const auditEvents = table(
  'audit_events',
  Type.Object({
    id: Id,
    event_type: Type.String(),
    occurred_at: Time,
    /** By the server, while the one above may be the till's. */
    received_at: Nullable(Time),
    outlet_id: Nullable(IdOf('outlets')),
    order_id: Nullable(IdOf('orders')),
    shift_id: Nullable(IdOf('shifts')),
    actor_user_id: Nullable(IdOf('users')),
    approver_user_id: Nullable(IdOf('users')),
    /** The till decided without the server, which only has its word for who did or approved it. */
    is_unproven: Type.Boolean(),
    /** Who brought it out of a queue, where nobody proves its author, and this person may not do it or showed a PIN. */
    sender_user_id: Type.Optional(IdOf('users')),
    payload_summary: Type.String(),
    details: Type.Record(Type.String(), Type.Unknown()),
  }),
  { indexes: [['order_id'], ['shift_id'], ['occurred_at'], ['received_at'], ['event_type', 'outlet_id']] },
);

type AuditRow = RowOf<typeof auditEvents>;

const heard = new WeakMap<Db, AuditRow[]>();

/** The list fills with what is recorded through this very `db` from now on. */
export function hearAudit(db: Db): readonly AuditRow[] {
  const events: AuditRow[] = [];
  heard.set(db, events);
  return events;
}

const dates = new WeakMap<Db, string>();

/** What is recorded through this very `db` from now on happened at that time, unless it says otherwise. */
export const dateAudit = (db: Db, at: string): void => void dates.set(db, at);

export function recordAudit(db: Db, event: Partial<NewRow<AuditRow>> & { event_type: AuditKind }) {
  const now = new Date().toISOString();
  const { order_id, shift_id } = event;
  const recorded = db.insert(auditEvents, {
    occurred_at: dates.get(db) ?? now,
    received_at: now,
    outlet_id: outletOf(db, 'orders', order_id) ?? outletOf(db, 'shifts', shift_id),
    is_unproven: false,
    payload_summary: '',
    details: {},
    ...event,
  });
  heard.get(db)?.push(recorded);
}
