import { billEndIn, findActiveTab } from '../api/bills/tabsCache';
import { translateApiError } from '../api/http/translateApiError';
import { currentStatus } from '../api/online/onlineStatus';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { whenSent } from '../api/outbox/queue/whenSent';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { isLocalOrderId } from '../api/write/clientEventId';
import type { Cart } from '../cart/cart';
import { getCart } from '../cart/cartStore';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { canPrintKitchenTickets, isKitchenConnected } from '../printer/kitchenConnected';
import { billEndText } from './billEndText';
import { type RoundEnd, sendDrafts } from './sendDrafts';

/** So long an answer may take before anybody has to tell the cooks. */
const SLOW_MS = 5_000;

type SentRound = Extract<RoundEnd, { kind: 'sent' }>;

/** As the list of orders and the receipt have it: a slow server numbers the bill a moment later. */
function numberOf({ orderId, orderNumber }: SentRound): string | null {
  const bill = resolveOrderId(orderId);
  if (isLocalOrderId(bill)) return currentStatus() === 'offline' ? orderNumber : null;
  return findActiveTab(bill)?.order_number ?? orderNumber;
}

/** Sends the drafts and tells the cashier what became of them; answers whether the kitchen gets them. */
export function useSendDrafts(): () => Promise<boolean> {
  const t = useT();
  const toast = useToast();

  /** A slow answer is nothing to tell anybody. Whoever was told that the kitchen has nothing hears when it does. */
  const followRound = (round: SentRound, table: string | undefined) => {
    const { clientEventId, count } = round;
    const say = (key: string) =>
      [t(key, { count }), table ? t('order.tableTpl', { code: table }) : numberOf(round)]
        .filter(Boolean)
        .join(' · ');
    const waits = say('toast.roundWaitsTpl');
    let isTold = false;
    const tellThatItWaits = () => {
      isTold = true;
      toast.show(waits, { tone: 'warn', kind: 'mustAct' });
    };
    const isCut = currentStatus() === 'offline';
    if (isCut) tellThatItWaits();
    const timer = isCut ? undefined : setTimeout(tellThatItWaits, SLOW_MS);
    void whenSent(clientEventId).then((isTaken) => {
      clearTimeout(timer);
      if (!isTold) return;
      toast.clear(waits);
      if (isTaken) toast.show(say('toast.roundArrivedTpl'), { tone: 'success', ms: 5000, kind: 'news' });
    });
    return isCut;
  };

  const tell = (end: RoundEnd, cart: Cart) => {
    if (end.kind === 'sent') {
      if (end.isQueued && waitsForDisplay() && followRound(end, cart.table?.code)) return;
      const key = isKitchenConnected(getTillOutlet()) ? 'toast.itemsSentToKitchenTpl' : 'toast.roundKeptTpl';
      const done = [t(key, { count: end.count }), numberOf(end)].filter(Boolean).join(' · ');
      if (goesNowhere(cart)) {
        toast.show(`${done}. ${t('toast.noAddress')}`, { tone: 'warn', ms: 5000, wrap: true });
      } else toast.show(done, { tone: 'success' });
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
    const cart = getCart();
    try {
      const end = await sendDrafts();
      tell(end, cart);
      return end.kind === 'sent';
    } catch (error) {
      toast.show(translateApiError(error, t, 'error.sendToKitchenFailed'), { tone: 'warn' });
      return false;
    }
  };
}

/** It is to be brought to somebody, and nothing says to whom. */
const goesNowhere = ({ orderType, platform, customer, customerName, delivery }: Cart): boolean =>
  orderType === 'delivery' &&
  !platform &&
  !customer &&
  ![customerName, delivery.recipient, delivery.phone, delivery.address].some((text) => text.trim());

/** The kitchen reads its rounds from a display that the server feeds, and this till has no printer to stand in. */
const waitsForDisplay = (): boolean => isKitchenConnected(getTillOutlet()) && !canPrintKitchenTickets();
