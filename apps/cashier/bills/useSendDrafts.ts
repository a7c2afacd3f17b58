import { billEndIn } from '../api/bills/tabsCache';
import { translateApiError } from '../api/http/translateApiError';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { canPrintKitchenTickets, isKitchenConnected } from '../printer/kitchenConnected';
import { billEndText } from './billEndText';
import { type RoundEnd, sendDrafts } from './sendDrafts';

/** Sends the drafts and tells the cashier what became of them; answers whether the kitchen gets them. */
export function useSendDrafts(): () => Promise<boolean> {
  const t = useT();
  const toast = useToast();

  const tell = (end: RoundEnd) => {
    if (end.kind === 'sent') {
      const waits = end.isQueued && waitsForDisplay();
      const key = isKitchenConnected(getTillOutlet()) ? 'toast.itemsSentToKitchenTpl' : 'toast.roundKeptTpl';
      const text = t(waits ? 'toast.roundWaitsTpl' : key, { count: end.count });
      // Without a connection a new bill has no number yet.
      toast.show([text, end.orderNumber].filter(Boolean).join(' · '), {
        tone: waits ? 'warn' : 'success',
      });
    } else if (end.lines === 'drafts') {
      toast.show(translateApiError(end.error, t, 'error.sendToKitchenFailed'), { tone: 'warn' });
    } else {
      const text =
        end.lines === 'newOrder'
          ? billEndText(t, billEndIn(end.error) ?? null, true)
          : t('toast.refusedRoundParked');
      toast.show(text, { tone: 'warn', ms: 7000, wrap: true });
    }
  };

  return async () => {
    try {
      const end = await sendDrafts();
      tell(end);
      return end.kind === 'sent';
    } catch (error) {
      toast.show(translateApiError(error, t, 'error.sendToKitchenFailed'), { tone: 'warn' });
      return false;
    }
  };
}

/** The kitchen reads its rounds from a display that the server feeds, and this till has no printer to stand in. */
const waitsForDisplay = (): boolean => isKitchenConnected(getTillOutlet()) && !canPrintKitchenTickets();
