/*
 * Opens an order again after it was called off, then refreshes the tabs and tells the cashier.
 * Refresh and toast wait for the write to succeed; a failure leaves through useAttempt.
 */
import { refreshActiveTabs } from '../api/bills/tabsCache';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { createOnce } from '../api/write/once';
import { useT } from '../i18n/I18nProvider';
import { useAttempt } from '../kit/load/useAttempt';
import { useToast } from '../kit/toast/useToast';
import { withKitchenTold } from '../kitchen/withKitchenTold';
import { openCalledOff } from '../transactions/api/orderReversals';

/**
 * Kept outside the hook, so that a remount or a second user of it shares the same one.
 */
const once = createOnce();

/** The wrong order was called off. Its guests still wait, and nobody keys it in again. */
export function useOpenCalledOff() {
  const t = useT();
  const toast = useToast();
  const { attempt, busy } = useAttempt({ inToast: true });
  const open = (orderId: string) =>
    attempt(async () => {
      await once(orderId, (clientEventId) => openCalledOff(orderId, clientEventId));
      const outlet = getTillOutlet();
      // Not awaited: the toast needn't wait for the list, and without an outlet it is still shown.
      if (outlet) void refreshActiveTabs(outlet.id);
      toast.show(withKitchenTold(t('titipanBoard.notCalledOffSub'), t, outlet), {
        tone: 'success',
        wrap: true,
      });
    });
  return { open, busy };
}
