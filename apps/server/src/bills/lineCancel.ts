import type { LineCancelStep, SetKitchenState, SplitCancel } from '@meradin/wire/orderItems';
import { approvalOf } from '../approvals.ts';
import { recordAudit } from '../audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { Refusal, refuse } from '../core/refusal.ts';
import { modeOf } from '../core/rights.ts';
import { outlets } from '../outlets.ts';
import { isOpen } from './openOrder.ts';
import type { OrderItemRow, OrderRow } from './rows.ts';

const STARTED: OrderItemRow['kitchen_state'][] = ['preparing', 'ready', 'served'];

/**
 * Lets a line of a bill be cancelled, or says what it would take. By its next step the till knows that the cancel
 * was refused, and puts the line back.
 */
export function allowCancel(
  call: BusinessCall,
  order: OrderRow,
  line: OrderItemRow,
  body: SetKitchenState | SplitCancel,
): void {
  const { db, user } = call;
  if (!isOpen(order)) refuseCancel('order_not_open', { kind: 'locked' });

  // Only a kitchen with a display says what it has started.
  const isStarted =
    db.get(outlets, order.outlet_id).uses_kds === true && STARTED.includes(line.kitchen_state);
  const capability = isStarted ? 'sales.line.cancel_prepared' : 'sales.line.cancel';
  const approval = orNextStep({ kind: 'approval', capability }, () =>
    approvalOf(call, {
      capability,
      subject: line.id,
      approverId: body.approver_user_id,
      decidedOffline: body.actor_authenticated_offline,
    }),
  );
  const mode = modeOf(db, user.role, capability);
  if (mode === 'deny' && !approval) refuseCancel('capability_denied', { kind: 'locked', capability });
  if (mode !== 'allow' && !approval)
    refuseCancel('manager_override_required', { kind: 'approval', capability });
  if (!isStarted && !approval) return;
  recordAudit(db, {
    event_type: 'line_cancelled',
    order_id: order.id,
    actor_user_id: user.id,
    approver_user_id: approval?.approver.id ?? null,
    is_unproven: approval?.isProven === false,
    payload_summary: body.reason ?? '',
    details: { order_item_id: line.id, name: line.name },
  });
}

const refuseCancel = (code: string, next_step: LineCancelStep): never => refuse(422, code, { next_step });

function orNextStep<Result>(next_step: LineCancelStep, work: () => Result): Result {
  try {
    return work();
  } catch (error) {
    if (error instanceof Refusal) refuseCancel(error.code, next_step);
    throw error;
  }
}
