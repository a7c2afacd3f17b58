import { translateApiError } from '../../api/http/translateApiError';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { withKitchenTold } from '../../kitchen/withKitchenTold';
import { type ConfirmedCancel, dishesOf, executeCancel } from './executeCancel';

/** Cancels, and says what was cancelled. Of a refusal the cashier hears in `useRefusedCancels`. */
export function useExecuteCancel(): (cancel: ConfirmedCancel) => Promise<void> {
  const t = useT();
  const toast = useToast();
  return async (cancel) => {
    const { line, qty } = cancel;
    const about = { name: line.name, qty, total: line.qty };
    const cart = getCart();
    const isKitchens = dishesOf(cart, [line]).length > 0;
    try {
      if ((await executeCancel(cart, cancel)) === 'refused') return;
      const said = t(qty < line.qty ? 'toast.itemPartialCancelled' : 'toast.itemCancelledNamed', about);
      const text = isKitchens ? withKitchenTold(said, t, getTillOutlet()) : said;
      toast.show(text, { tone: 'warn', wrap: true });
    } catch (error) {
      toast.show(translateApiError(error, t, 'error.lineNotCancelled'), { tone: 'warn' });
    }
  };
}
