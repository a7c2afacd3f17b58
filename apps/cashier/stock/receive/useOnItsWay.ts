/*
 * Hands out a function that adds up what open orders still bring of the given sizes and words it
 * with the day it is due. Orders are read here but not fetched, so the screen must have them
 * loaded through another hook.
 */
import { useCallback, useMemo } from 'react';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { useOutletToday } from '../outletDay';
import { stockText } from '../stockTexts';
import { onItsWay, together } from './onItsWay';
import { dueText } from './receiveTexts';
import { useKnownOrders } from './useOpenOrders';

/** "12 L sudah dipesan, 30 Des", of one size or of several together; "" where nothing is on its way. */
export function useOnItsWay(): (sizes: readonly { variantId: string }[], unit: string | undefined) => string {
  const t = useT();
  const locale = useLocale();
  const today = useOutletToday();
  const orders = useKnownOrders();
  // Orders nobody knows yet count as none.
  const coming = useMemo(() => onItsWay(orders ?? []), [orders]);
  return useCallback(
    (sizes, unit) => {
      // A size without an order goes in as undefined.
      const { quantity, expected_at } = together(sizes.map(({ variantId }) => coming.get(variantId)));
      if (quantity === 0) return '';
      const due = dueText(t, { expected_at }, today, locale);
      return [t('order.comingTpl', { quantity: stockText(t, quantity, unit) }), due]
        .filter(Boolean)
        .join(', ');
    },
    [t, coming, today, locale],
  );
}
