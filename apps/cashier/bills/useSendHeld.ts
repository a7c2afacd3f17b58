import { useCallback } from 'react';
import { sendHeld } from '../api/bills/sendHeld';
import { translateApiError } from '../api/http/translateApiError';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { isKitchenConnected } from '../printer/kitchenConnected';

/** Lets the kitchen begin with what waits to be paid, and says so. */
export function useSendHeld(): (orderId: string) => Promise<void> {
  const t = useT();
  const toast = useToast();
  return useCallback(
    (orderId) =>
      sendHeld(orderId).then(
        () => {
          const key = isKitchenConnected(getTillOutlet()) ? 'toast.heldSent' : 'till.payLater';
          toast.show(t(key), { tone: 'success' });
        },
        (error) => toast.show(translateApiError(error, t, 'error.sendToKitchenFailed'), { tone: 'warn' }),
      ),
    [t, toast],
  );
}
