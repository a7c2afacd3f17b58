import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { dropNeedsManager, droppedAlone } from '@meradin/domain/shift/cashOut';
import type { TillMovementType } from '@meradin/wire/shift/tillMovements';
import { apiErrorCode } from '../../api/http/errors';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import { type CashOutSettings, refreshCashOutSettingsCache } from '../../api/shift/cashOutSettings';
import { type CashMovement, recordTillMovementOrQueue } from '../../api/shift/recordTillMovement';
import type { Shift } from '../../api/shift/shifts';
import { getCachedTillMovements, refreshTillMovements } from '../../api/shift/tillMovements';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { askManager } from '../../session/approval/askManager';
import type { ManagerApproval } from '../../session/approval/useManagerPin';
import { useCapMode, useRights } from '../../session/permissions/useCan';
import { useSession } from '../../session/SessionContext';
import { MOVEMENT_KINDS } from './movementKinds';
import { payOutNeedsPin } from './payOutNeedsPin';
import { useTillMovements } from './useTillMovements';

type Movement = Pick<CashMovement, 'clientEventId' | 'amount' | 'reason' | 'purpose' | 'recurring'>;
type Recorded = Awaited<ReturnType<typeof recordTillMovementOrQueue>>;

/** Whose word is needed for it; without a name, any manager's. */
const CAPABILITIES: Partial<Record<TillMovementType, CapabilityKey>> = {
  pay_out: 'cash.pay_out',
  no_sale: 'cash.drawer.open_no_sale',
};

const settlesAdvance = ({ purpose }: Movement) => purpose?.kind === 'staff_advance_repayment';

/** Writes down cash that moves, and asks a manager first where their word is needed. */
export function useRecordMovement(shift: Shift, type: TillMovementType, settings: CashOutSettings) {
  const t = useT();
  const { staffId } = useSession().session;
  const can = useRights();
  const noSaleMode = useCapMode('cash.drawer.open_no_sale');
  const moved = useTillMovements(shift.id) ?? [];

  const capabilityOf = (movement: Movement) =>
    settlesAdvance(movement) ? 'staff.advance.settle' : CAPABILITIES[type];

  function needsManager(movement: Movement): boolean {
    const { amount, purpose } = movement;
    if (type === 'drop') return dropNeedsManager(amount, moved);
    if (type === 'no_sale') return noSaleMode === 'approval';
    if (type === 'pay_in') return settlesAdvance(movement) && !can('staff.advance.settle');
    return payOutNeedsPin({
      purposeKind: purpose?.kind,
      amount,
      thresholdMinor: settings.pinThresholdMinor,
      holdsPayOut: can('cash.pay_out'),
      holdsExpenseCreate: can('sales.payment.take'),
      offline: isOfflineConfirmed(),
    });
  }

  const ask = (movement: Movement, soFar: typeof moved = moved) => {
    const { amount, reason } = movement;
    const before = droppedAlone(soFar);
    return askManager({
      title: t(MOVEMENT_KINDS[type].titleKey),
      subtitle: type === 'no_sale' ? reason : `${fmtIDR(amount)} · ${reason}`,
      // Whoever moved as much alone an hour ago wonders why.
      ...(type === 'drop' && before > 0 && { lead: t('till.droppedAloneTpl', { amount: fmtIDR(before) }) }),
      capability: capabilityOf(movement),
      endsWithPin: true,
    });
  };

  /** Null when a manager was needed and none agreed. */
  async function record(movement: Movement, approval?: ManagerApproval): Promise<Recorded | null> {
    try {
      const about = { shiftId: shift.id, type, actorUserId: staffId };
      return await recordTillMovementOrQueue({ ...movement, ...about, approval });
    } catch (failure) {
      const wantsManager = capabilityOf(movement)
        ? apiErrorCode(failure) === 'capability_denied'
        : apiErrorCode(failure) === 'manager_override_required';
      if (approval || !wantsManager) throw failure;
      // The rules have changed since this till read them, or another one has moved cash as well.
      void refreshCashOutSettingsCache(shift.outlet_id);
      await refreshTillMovements(shift.id).catch(() => undefined);
      const given = await ask(movement, getCachedTillMovements(shift.id) ?? moved);
      return given ? record(movement, given) : null;
    }
  }

  return {
    /** Before anything is written down. Null when a manager was needed and none agreed. */
    agree: async (movement: Movement) => (needsManager(movement) ? ask(movement) : undefined),
    record,
  };
}
