import { refreshActiveTabs } from '../../api/bills/tabsCache';
import { translateApiError } from '../../api/http/translateApiError';
import { currentStatus } from '../../api/online/onlineStatus';
import { drain } from '../../api/outbox/drain';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { takePaymentBack } from '../../api/transactions/paymentCorrection';
import { createOnce } from '../../api/write/once';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import type { ToastOptions } from '../../kit/toast/createToaster';
import { useToast } from '../../kit/toast/useToast';
import type { DueBill } from './dueBill';

/** Long enough to see a nought too many. */
const UNDO_MS = 8_000;

/** The way back in the notice of parts that were just booked, by the ids with which this till has sent them. */
export function useUndoPart() {
  const t = useT();
  const toast = useToast();
  return ({ cart, outlet }: DueBill, ids: readonly string[], amount: number): ToastOptions => {
    // What waits for a connection can be taken back once the server has it.
    if (currentStatus() === 'offline') return {};
    const once = createOnce();
    const undo = async (): Promise<void> => {
      try {
        // Its answer may have been late.
        await drain();
        const orderId = resolveOrderId(cart.orderId!);
        for (const paymentId of ids)
          await once(paymentId, (client_event_id) =>
            takePaymentBack({ orderId, paymentId }, { client_event_id }),
          );
        // Whoever reads the notice may ask for the money at once, and for all of it.
        await refreshActiveTabs(outlet.id);
        toast.show(t('payCorrection.neverDone', { amount: fmtIDR(amount) }), { tone: 'success', wrap: true });
      } catch (failure) {
        const again = { label: t('pay.undoPart'), onPress: () => void undo() };
        toast.show(translateApiError(failure, t), { tone: 'danger', wrap: true, ms: UNDO_MS, action: again });
        await refreshActiveTabs(outlet.id);
      }
    };
    return { ms: UNDO_MS, action: { label: t('pay.undoPart'), onPress: () => void undo() } };
  };
}
