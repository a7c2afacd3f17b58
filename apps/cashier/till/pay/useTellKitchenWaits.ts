import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Cart } from '../../cart/cart';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { PaidResult } from '../../payment/paidSale';
import { kitchenWaits } from './kitchenWaits';

/** Asks whoever takes the money to tell the cooks, unless the server has it after all and its answer was only slow. */
export function useTellKitchenWaits(): (cart: Cart, outlet: Outlet, result: PaidResult) => void {
  const t = useT();
  const toast = useToast();
  return (cart, outlet, result) => {
    if (result.kind !== 'queued' || !kitchenWaits(cart, outlet, result)) return;
    void result.late.then((booked) => {
      if (!booked) toast.show(t('toast.kitchenWaits'), { tone: 'warn', wrap: true, kind: 'mustAct' });
    });
  };
}
