import type { AuditKind } from '@meradin/wire/transactions/orderAudit';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';

type Setting = Extract<AuditKind, `${string}_changed` | 'module_switched' | 'business_renamed'>;

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Leaves who changed which of these fields, from what to what; nothing when none of them is another now. */
export function noteSetting<Record extends object>(
  { db, user, now }: Pick<BusinessCall, 'db' | 'user' | 'now'>,
  event_type: Setting,
  change: {
    before: Record;
    after: Record;
    fields: readonly (keyof Record & string)[];
    outlet_id?: string;
    /** Whose it is, where that is a person. */
    name?: string;
  },
): void {
  const { before, after, outlet_id = null, name } = change;
  const changed = change.fields.filter((field) => !isSame(before[field], after[field]));
  if (changed.length === 0) return;
  const of = (record: Record) => Object.fromEntries(changed.map((field) => [field, record[field] ?? null]));
  recordAudit(db, {
    event_type,
    occurred_at: now,
    outlet_id,
    actor_user_id: user.id,
    details: { before: of(before), after: of(after), ...(name && { name }) },
  });
}
