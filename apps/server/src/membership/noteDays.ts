import type { AuditKind } from '@meradin/wire/transactions/orderAudit';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import type { MembershipRecord } from './rows.ts';

/** Days that a member gets or loses without paying for them here. No money moves, so the log keeps who wanted it. */
export function noteDays(
  { db, user }: BusinessCall,
  event_type: AuditKind,
  { id, customer_id, outlet_id }: MembershipRecord,
  about: {
    approver_user_id: string | null;
    reason?: string;
    /** The last day before, and from now on; missing where there was or is none. */
    ends_before?: string;
    ends_after?: string;
  },
): void {
  const { approver_user_id, reason = '', ...days } = about;
  recordAudit(db, {
    event_type,
    outlet_id,
    actor_user_id: user.id,
    approver_user_id,
    payload_summary: reason.trim(),
    details: { ...days, membership_id: id, customer_id },
  });
}
