import { useEffect, useState } from 'react';
import { lockSplit, unlockSplit } from '../../api/bills/splitBill';
import { findActiveTab, refreshActiveTabs } from '../../api/bills/tabsCache';
import { isBehindQueue } from '../../api/bills/tabsUnderWay';
import type { ActiveTab } from '../../api/bills/tabsView';
import { DisplayError } from '../../api/http/apiError';
import { translateApiError } from '../../api/http/translateApiError';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import type { ManualDiscount } from '../../cart/cart';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';

/**
 * While guests pay for what they had, each line bears its share of the bill's discount, and the server keeps these.
 * `isReady` once it does, or when there is no discount to share.
 */
export function useSplitLock(bill: ActiveTab | undefined, discount: ManualDiscount | null) {
  const t = useT();
  const isOffline = useOnlineStatus() === 'offline';
  const [error, setError] = useState<string>();
  const needsLock = bill !== undefined && discount !== null && !bill.split_locked;
  const orderId = bill?.id;
  const outletId = bill?.outlet_id;
  const amount = discount?.amount ?? 0;
  const reason = discount?.reason.trim() || t('totals.discount');

  useEffect(() => {
    if (!needsLock || !orderId || !outletId || isOffline) return;
    const lock = async () => {
      await lockSplit(orderId, { bill_discount: amount, manual_discount_reason: reason });
      await refreshActiveTabs(outletId);
    };
    setError(undefined);
    lock().catch((failure) => setError(translateApiError(failure, t, 'split.error.needsConnection')));
  }, [needsLock, orderId, outletId, amount, reason, isOffline, t]);

  return {
    isReady: !needsLock,
    error: needsLock && isOffline ? t('split.error.needsConnection') : needsLock ? error : undefined,
  };
}

/** Makes the discount one of the whole bill again, so that it can be changed. */
export async function endSplit(orderId: string | null, t: Translate): Promise<void> {
  const bill = orderId ? findActiveTab(orderId) : null;
  if (!bill?.split_locked) return;
  // A guest's payment on its way still takes its share along.
  if (isBehindQueue(bill.id)) throw new DisplayError(t('split.error.unlockNeedsConnection'));
  await unlockSplit(bill.id);
  await refreshActiveTabs(bill.outlet_id);
}
