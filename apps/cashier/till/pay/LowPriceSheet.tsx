import { useEffect, useRef } from 'react';
import { changeDraft } from '../../cart/cart';
import { changeCart, getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { needsWordNow, useLowPrice } from '../line/useLowPrice';
import { closeSheet } from '../sheets';

/** Asks for the word that a low price still needs. Without it nothing is paid. */
export function LowPriceSheet({ lineId, goOn }: { lineId: string; goOn: () => void }) {
  const t = useT();
  const toast = useToast();
  const low = useLowPrice();
  const isAsked = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: one question, however often it is drawn.
  useEffect(() => {
    const line = getCart().order.find(({ id }) => id === lineId);
    if (isAsked.current || !line) return;
    isAsked.current = true;
    void low.ask(line).then((word) => {
      closeSheet();
      if (!word) return;
      changeCart((cart) => changeDraft(cart, lineId, (now) => ({ ...now, minPriceApproval: word })));
      const now = getCart().order.find(({ id }) => id === lineId);
      // A word that doesn't count would be asked for without end.
      if (now && needsWordNow(now)) toast.show(t('error.code.network'), { tone: 'danger' });
      else goOn();
    });
  }, []);
  return null;
}
