import type { PayoutBalance } from '@meradin/wire/service/staffPayouts';
import { useCallback, useEffect, useRef, useState } from 'react';
import { apiErrorCode } from '../../api/http/errors';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { getTillOutlet, useTillPairing } from '../../api/outlet/useTillOutlet';
import { fetchPayoutBalances, type PayoutBalances, unsentPayouts } from '../../api/service/staffPayouts';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { useT } from '../../i18n/I18nProvider';
import { askManager } from '../../session/approval/askManager';
import type { ManagerApproval } from '../../session/approval/useManagerPin';
import { useCapMode } from '../../session/permissions/useCan';

/** Whether whoever works here may pay others, if need be with a manager's PIN. */
export const useMayPayPayouts = (): boolean => useCapMode('service.commission.pay') !== 'deny';

const readUnsent = async () => unsentPayouts(getTillOutlet()?.id ?? '');
const none: ReturnType<typeof unsentPayouts> = { count: 0, amount: 0, fromDrawer: 0, to: () => 0 };

export interface Payouts {
  status: 'loading' | 'ok' | 'failed' | 'locked';
  balances: readonly PayoutBalance[];
  /** What the drawer should hold; null where none is open. */
  drawer: number | null;
  drawerShiftId: string | null;
  unsent: ReturnType<typeof unsentPayouts>;
  approval: ManagerApproval | null;
  /** Asks a manager where that is needed. */
  unlock: () => Promise<void>;
  reload: () => Promise<void>;
}

/** Who is owed what. One PIN of a manager covers the outlet for some minutes. */
export function usePayouts(): Payouts {
  const t = useT();
  const outletId = useTillPairing()?.outletId ?? '';
  const needsPin = useCapMode('service.commission.pay') === 'approval';
  const [approval, setApproval] = useState<ManagerApproval | null>(null);
  const [answer, setAnswer] = useState<PayoutBalances | null>(null);
  const [status, setStatus] = useState<Payouts['status']>(needsPin ? 'locked' : 'loading');
  const unsent = useOutboxValue(readUnsent, none);
  const latest = useRef(0);

  const read = useCallback(
    async (by: ManagerApproval | null) => {
      const asked = ++latest.current;
      try {
        const balances = await fetchPayoutBalances(outletId, by);
        if (asked !== latest.current) return;
        setAnswer(balances);
        setStatus('ok');
      } catch (error) {
        if (asked !== latest.current) return;
        const isLocked = ['manager_override_required', 'manager_override_invalid'].includes(
          apiErrorCode(error) ?? '',
        );
        if (isLocked) setApproval(null);
        // What was read before still holds, less what was paid since.
        setStatus((now) => (isLocked ? 'locked' : now === 'ok' ? 'ok' : 'failed'));
      }
    },
    [outletId],
  );
  const reload = useCallback(() => read(approval), [read, approval]);
  const canRead = !needsPin || approval !== null;
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was sent meanwhile is in the new balances.
  useEffect(() => {
    if (!canRead || !outletId) return;
    void reload();
    return onOrderStreamSignal((of, { kind, isBack }) => {
      if (of === outletId && (isBack || kind === 'antrian_changed' || kind === 'drawer_changed'))
        void reload();
    });
  }, [canRead, outletId, reload, unsent.count]);

  const unlock = async () => {
    // It opens the list of all, so it is about nobody yet.
    const question = { title: t('payouts.unlock'), subtitle: '' };
    const by = await askManager({ ...question, capability: 'service.commission.pay' });
    if (!by) return;
    setApproval(by);
    setStatus('loading');
  };
  const balances = (answer?.people ?? []).map((balance) => {
    const owed_minor = balance.owed_minor - unsent.to(balance.service_staff_id);
    return owed_minor === balance.owed_minor ? balance : { ...balance, owed_minor };
  });
  const drawer = answer?.drawer_minor ?? null;
  return {
    status,
    balances,
    unsent,
    approval,
    unlock,
    reload,
    drawer: drawer === null ? null : drawer - unsent.fromDrawer,
    drawerShiftId: answer?.drawer_shift_id ?? null,
  };
}
