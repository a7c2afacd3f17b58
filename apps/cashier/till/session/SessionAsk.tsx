import { useEffect } from 'react';
import { serverBillId } from '../../api/outbox/ids/serverIds';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { isPayable, withoutLostSessions } from '../../packs/offers';
import { isUntouched } from '../../payment/begunPayments';
import { uncertainSale } from '../../submit/submitSale';
import { useShownSale } from '../pay/lastSale';
import { openSheet, type TillSheet, useOpenSheet } from '../sheets';
import { usePaketOffers } from './useCovered';

/**
 * Draws nothing: whoever has paid a service ahead is asked whether it shall be used, once for each line. And once a
 * package is off the order, so are its sessions.
 */
export function SessionAsk() {
  const t = useT();
  const toast = useToast();
  const offersFor = usePaketOffers();
  const order = useCart((cart) => cart.order);
  const sheet = useOpenSheet();
  // The change is given first.
  const isPaying = useShownSale() !== null;
  useEffect(() => {
    const kept = withoutLostSessions(order, getCatalog().knownItemsById);
    if (kept) {
      changeCart((cart) => ({ ...cart, order: kept }));
      toast.show(t('paketSesi.lost'), { tone: 'warn', wrap: true });
      return;
    }
    if (isPaying || !givesWay(sheet) || uncertainSale(getCart())) return;
    // One session for any weight is only somebody’s word.
    const line = order.find(
      (each) =>
        isPayable(each) &&
        !each.weighed &&
        !each.paketDeclined &&
        offersFor(each).some(({ isEmpty }) => !isEmpty),
    );
    if (line) openSheet({ kind: 'useSession', lineId: line.id });
  }, [order, offersFor, isPaying, sheet, t, toast]);
  return null;
}

/** Many say who they are only once they are asked for money. */
const givesWay = (sheet: TillSheet | null): boolean =>
  !sheet || (sheet.kind === 'pay' && isUntouched(sheet.bill.payment, serverBillId(sheet.bill.cart)));
