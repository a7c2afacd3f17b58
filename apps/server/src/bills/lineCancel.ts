import {
  approverRoleOf,
  decideLineCancel,
  lineCancelStarted,
  type ModalSetting,
  roleMayApprove,
} from '@meradin/domain/access/lineCancel';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { CAP_LINE_CANCEL, CAP_LINE_CANCEL_PREPARED } from '@meradin/domain/access/permissions';
import { ROLES, roleFromServer } from '@meradin/domain/access/roles';
import type { LineCancelStep, SetKitchenState, SplitCancel } from '@meradin/wire/bills/orderItems';
import type { RefusalCode } from '@meradin/wire/refusalCodes';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import type { UserRow } from '../core/identity.ts';
import { Refusal, refuse } from '../core/refusal.ts';
import { decidedModes, modeOf } from '../core/rights.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { approvalOf, authorOf, type GivenApproval } from '../session/approvals.ts';
import { grossOf, isStanding } from './lines.ts';
import { isOpen } from './openOrder.ts';
import type { OrderItemRow, OrderRow } from './rows.ts';
import { partsOf } from './split/moveUnits.ts';

type CancelledBy = Pick<
  OrderItemRow,
  'cancelled_from' | 'cancelled_by_user_id' | 'cancel_approved_by_user_id'
>;

/**
 * Lets a line of a bill be cancelled, or says what it would take. By its next step the till knows that the cancel
 * was refused, and puts the line back.
 */
export function allowCancel(
  call: BusinessCall,
  order: OrderRow,
  line: OrderItemRow,
  body: SetKitchenState | SplitCancel,
): CancelledBy {
  const { db, user } = call;
  const wasGivenUp = call.hasHappened && order.status === 'voided';
  if (!isOpen(order) && !wasGivenUp) refuseCancel('order_not_open', { kind: 'locked' });
  // Goods to be fetched have a price that only their own changes touch.
  if (order.titipan) refuseCancel('titipan_no_bill', { kind: 'locked' });
  // Played time is corrected or voided with its session, by whoever may do that.
  if ((line.line_kind ?? 'item') !== 'item') refuseCancel('rental_time_on_bill', { kind: 'locked' });
  const rules = rulesFor(db, order, line, user);
  const approval = approvalUnder(call, line, body, rules);
  // A queued cancel may come with someone who could never do it: the approval is what counts.
  if (rules.step && !approval) {
    refuseCancel(
      rules.step.kind === 'locked' ? 'capability_denied' : 'manager_override_required',
      rules.step,
    );
  }
  const by = {
    cancelled_from: line.kitchen_state,
    cancelled_by_user_id: authorOf(call).id,
    cancel_approved_by_user_id: approval?.approver.id ?? null,
  };
  if (!rules.started && !approval && !wasRead(call, order, line)) return by;
  recordAudit(db, {
    event_type: 'line_cancelled',
    order_id: order.id,
    actor_user_id: user.id,
    approver_user_id: approval?.approver.id,
    is_unproven: approval?.isProven === false,
    payload_summary: body.reason ?? '',
    details: { order_item_id: line.id, name: line.name, amount: costOf(line, body) },
  });
  return by;
}

/** Guests had its price before them, on their printed bill: they may have paid what is missing there now. */
const wasRead = (
  { saidAt }: BusinessCall,
  { bill_check_printed_at: printed }: OrderRow,
  { batch_sent_at }: OrderItemRow,
): boolean => printed !== null && batch_sent_at < printed && printed <= saidAt;

/** Of some units of a line; what was added to the line as a whole stays with the others. */
const costOf = (line: OrderItemRow, body: SetKitchenState | SplitCancel): number =>
  grossOf('cancel_qty' in body ? { ...line, quantity: body.cancel_qty, line_add_on_minor: 0 } : line);

const refuseCancel = (code: RefusalCode, next_step: LineCancelStep): never =>
  refuse(422, code, { next_step });

/** The same rules as the till's, so that it promises nothing that is refused here. */
function rulesFor(db: Db, order: OrderRow, line: OrderItemRow, user: UserRow) {
  const usesKds = db.get(outlets, order.outlet_id).uses_kds === true;
  // A bundle has begun with the first of its parts.
  const started = [line, ...partsOf(db, line)].some(
    (part) => isStanding(part) && lineCancelStarted({ usesKds, line: { kitchenState: part.kitchen_state } }),
  );
  const settings = {
    cancel: settingOf(db, CAP_LINE_CANCEL),
    prepared: settingOf(db, CAP_LINE_CANCEL_PREPARED),
  };
  const decision = decideLineCancel({
    line: { kitchenState: started ? 'preparing' : 'pending' },
    role: roleFromServer(user.role),
    settings,
    usesKds,
    unconfiguredKitchenLock: false,
  });
  const usual = started ? CAP_LINE_CANCEL_PREPARED : CAP_LINE_CANCEL;
  const capability = 'capability' in decision ? decision.capability : usual;
  const mayApprove = ({ role }: UserRow) =>
    roleMayApprove(approverRoleOf(roleFromServer(role)), capability, settings, { usesKds, started });
  /** Null for who may do it alone. */
  const step: LineCancelStep | null = decision.kind === 'reason' ? null : { kind: decision.kind, capability };
  return { started, capability, step, mayApprove };
}

const settingOf = (db: Db, capability: CapabilityKey): ModalSetting => ({
  configured: db.first(decidedModes, { capability }) !== undefined,
  modes: Object.fromEntries(ROLES.map((role) => [role, modeOf(db, role, capability)])),
});

/** Null as well for an approval that doesn't count, when none was needed. */
function approvalUnder(
  call: BusinessCall,
  line: OrderItemRow,
  body: SetKitchenState | SplitCancel,
  { capability, step, mayApprove }: ReturnType<typeof rulesFor>,
): GivenApproval | null {
  try {
    const approval = approvalOf(call, {
      capability,
      subject: line.id,
      approverId: body.approver_user_id,
      decidedOffline: body.actor_authenticated_offline,
      isWeighed: true,
    });
    return !approval || mayApprove(approval.approver) ? approval : refuse(403, 'approver_not_allowed');
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    return step && refuseCancel(error.code, { kind: 'approval', capability });
  }
}
