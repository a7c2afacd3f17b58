import { useT } from '../../i18n/I18nProvider';
import { useCan } from '../../session/permissions/useCan';

/** Whoever takes no money, such as a waiter, still ends the game: its guests pay at the counter. */
export function usePayWords(): { stopPay: string; pay: string; takesMoney: boolean } {
  const t = useT();
  const takesMoney = useCan('sales.payment.take');
  return {
    takesMoney,
    stopPay: t(takesMoney ? 'rental.unit.stopPay' : 'rental.later.stop'),
    pay: t(takesMoney ? 'rental.unit.pay' : 'till.payAtCounter'),
  };
}
