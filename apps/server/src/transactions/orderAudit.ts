import { type AuditKind, OrderAudit, type OrderAuditEvent } from '@meradin/wire/transactions/orderAudit';
import { orders } from '../bills/rows.ts';
import { auditEvents } from '../core/audit.ts';
import { users } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';

export const orderAuditRoutes = resource('order_audit', (route) => {
  route.get(
    '/v1/orders/:order_id/audit',
    { who: { everybody: 'Guests ask whoever is there what became of a bill.' }, answer: OrderAudit },
    ({ db, params }) => ({
      events: eventsOf(db, { order_id: withJoined(db, db.get(orders, params.order_id).id) }),
    }),
  );
});

/** What happened at a table before its guests joined these belongs to the bill of all. */
const withJoined = (db: Db, id: string): string[] => [
  id,
  ...db.list(orders, { merged_into: id, status: 'merged' }).flatMap((joined) => withJoined(db, joined.id)),
];

/** What an owner may want to look into, the latest first. */
export function eventsOf(
  db: Db,
  of:
    | { order_id: string[] }
    | { shift_id: string; order_id: null }
    | { shift_id: string; event_type: AuditKind },
): OrderAuditEvent[] {
  const nameOf = (id: string | null) => db.find(users, id)?.display_name;
  const events = db.list(auditEvents, of, { order: 'occurred_at' });
  return events.reverse().map((event) => ({
    event_type: event.event_type,
    occurred_at: event.occurred_at,
    payload_summary: event.payload_summary,
    actor_name: nameOf(event.actor_user_id),
    approver_name: nameOf(event.approver_user_id),
    sender_name: nameOf(event.sender_user_id ?? null),
    ...(event.is_unproven && { is_unproven: true }),
    ...toldOf(event.details),
  }));
}

/** Of what an event keeps, the parts that people can read. */
function toldOf({ amount, name, ...details }: Record<string, unknown>) {
  const text = (value: unknown) => (typeof value === 'string' ? value : undefined);
  return {
    amount_minor: typeof amount === 'number' ? amount : undefined,
    item_name: text(name),
    payment_id: text(details.payment_id),
    from_method: text(details.from_method),
    to_method: text(details.to_method),
    from_name: text(details.from_name),
    to_name: text(details.to_name),
  };
}
