import type { NewExpense } from '@meradin/wire/shift/expenses';
import type { RecurringLink } from '@meradin/wire/shift/recurringExpenses';
import type { CloseShift, OpenShift } from '@meradin/wire/shift/shifts';
import type { MovementPurpose, NewTillMovement, TillMovementType } from '@meradin/wire/shift/tillMovements';
import { isPlaceholderId } from '../outbox/ids/placeholders';
import { byWhom, type WriteKinds, type Written } from '../outbox/queue/kind';

export interface ShiftWrites {
  openShift: {
    body: Omit<OpenShift, 'client_event_id'>;
    localShiftId: string;
  };
  closeShift: {
    shiftId: string;
    countedCash: number;
    closedByUserId: string;
    notes?: string;
    denominations?: CloseShift['denominations'];
    isEndOfDay?: boolean;
    forceCloseOpenTabs?: boolean;
    voidTabIds?: string[];
    seenTabs?: CloseShift['seen_tabs'];
    carryTabIds?: string[];
    managerOverrideUserId?: string;
    clientClosedAt?: string;
    noncashCounts?: CloseShift['noncash_counts'];
    noncashSeen?: CloseShift['noncash_seen'];
    cashCountSkipped?: boolean;
  };
  tillMovement: {
    shiftId: string;
    movementType: TillMovementType;
    amountMinor: number;
    reason: string;
    actorUserId: string;
    managerOverrideUserId?: string;
    purpose?: MovementPurpose;
    recurring?: RecurringLink;
    countedMinor?: number;
    deviceId?: string;
  };
  expense: {
    outletId: string;
    category: string;
    categoryId?: string;
    supplierInvoiceId?: string;
    amountMinor: number;
    note: string;
    paymentSource: NewExpense['payment_source'];
    /** Whose advance it is kept back for. */
    person?: Pick<NewExpense, 'staff_user_id' | 'service_staff_id' | 'person_name'>;
    keptFrom?: string | undefined;
    actorUserId: string;
    paidAt?: string;
    deviceId?: string;
    recurring?: NewExpense['recurring'];
  };
}

const pathOf = ({ shiftId }: { shiftId: string }, action: string) =>
  `/v1/shifts/${encodeURIComponent(shiftId)}/${action}`;
const needsShift = ({ shiftId }: { shiftId: string }) => ({ 'parent shift': shiftId });

export const shiftWrites: WriteKinds<ShiftWrites> = {
  openShift: {
    money: true,
    body: true,
    request: (entry) => ({
      path: '/v1/shifts',
      body: { ...entry.body, client_event_id: entry.clientEventId } satisfies OpenShift,
      late: { ...byWhom(entry), client_created_at: entry.clientCreatedAt },
    }),
  },
  closeShift: {
    money: true,
    kept: true,
    needs: needsShift,
    request: (entry) => ({
      path: pathOf(entry, 'close'),
      body: countOf(entry),
      late: { queued: true, ...byWhom(entry) },
      // The server adds up the whole shift before it answers.
      timeoutMs: 30_000,
    }),
  },
  tillMovement: {
    money: true,
    needs: needsShift,
    request: (entry) => ({
      path: pathOf(entry, 'till-movements'),
      body: {
        type: entry.movementType,
        amount: entry.amountMinor,
        reason: entry.reason,
        actor_user_id: entry.actorUserId,
        client_event_id: entry.clientEventId,
        manager_override_user_id: entry.managerOverrideUserId,
        client_created_at: entry.clientCreatedAt,
        purpose: entry.purpose,
        recurring: entry.recurring,
        counted_minor: entry.countedMinor,
        device_id: entry.deviceId,
      } satisfies NewTillMovement,
      late: { queued: true, ...byWhom(entry) },
    }),
  },
  expense: {
    money: true,
    knownIsDone: true,
    request: (entry) => ({
      path: '/v1/expenses',
      body: {
        outlet_id: entry.outletId,
        category: entry.category,
        category_id: entry.categoryId,
        supplier_invoice_id: entry.supplierInvoiceId,
        amount_minor: entry.amountMinor,
        note: entry.note,
        payment_source: entry.paymentSource,
        ...entry.person,
        kept_from: entry.keptFrom,
        actor_user_id: entry.actorUserId,
        client_event_id: entry.clientEventId,
        paid_at: entry.paidAt,
        device_id: entry.deviceId,
        recurring: entry.recurring,
      } satisfies NewExpense,
      late: { paid_at: entry.paidAt ?? entry.clientCreatedAt },
    }),
  },
};

function countOf(entry: Written<'closeShift', ShiftWrites['closeShift']>): CloseShift {
  // Bills that never reached the server need no decision there.
  const known = (ids: string[] = []) => ids.filter((id) => !isPlaceholderId(id));
  const voided = known(entry.voidTabIds);
  const carried = known(entry.carryTabIds);
  const isNoneLeft = voided.length === 0 && (entry.voidTabIds ?? []).length > 0;
  return {
    counted_cash: entry.countedCash,
    closed_by_user_id: entry.closedByUserId,
    client_event_id: entry.clientEventId,
    notes: entry.notes || undefined,
    denominations: entry.denominations,
    is_end_of_day: entry.isEndOfDay,
    force_close_open_tabs: (entry.forceCloseOpenTabs && !isNoneLeft) || undefined,
    void_tab_ids: voided.length > 0 ? voided : undefined,
    seen_tabs: voided.length > 0 ? entry.seenTabs : undefined,
    carry_tab_ids: carried.length > 0 ? carried : undefined,
    manager_override_user_id: entry.managerOverrideUserId,
    client_closed_at: entry.clientClosedAt ?? entry.clientCreatedAt,
    noncash_counts: entry.noncashCounts,
    noncash_seen: entry.noncashSeen,
    cash_count_skipped: entry.cashCountSkipped || undefined,
  };
}
