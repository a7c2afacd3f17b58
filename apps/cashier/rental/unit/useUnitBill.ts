import { useMemo } from 'react';
import { useActiveTabs } from '../../api/bills/tabs';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { emptyCart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { taxCodeLabel } from '../../i18n/taxLabels';
import type { CartLine } from '../../order/cartLine';
import { amountOf } from '../../payment/tenders';
import { cartOfTab } from '../../submit/cartOfTab';
import { leftAfterParts } from '../../submit/leftAfterParts';
import { partsInHand, useMoneyInHand } from '../../submit/moneyInHand';
import { usePlayingOnBill } from '../bill/playing';

export interface UnitBill {
  lines: readonly CartLine[];
  /** What comes to the prices: taxes, service, and what rounding changes. */
  added: readonly { label: string; amount: number }[];
  due: number;
}

/** The bill as it would be paid now, with the time that still runs. */
export function useUnitBill({ order_id, outlet_id }: RentalSession): UnitBill | null {
  const t = useT();
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  const outlet = useTillOutlet();
  const hand = useMoneyInHand();
  const bill = useActiveTabs(outlet_id)?.find(({ id }) => id === resolveOrderId(order_id ?? ''));
  const { lines: playing } = usePlayingOnBill(order_id);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the outlet says which taxes there are, `hand` what was paid here.
  return useMemo(() => {
    if (!bill) return null;
    const sent = cartOfTab(bill, locale, knownItemsById);
    const cart = { ...emptyCart, ...sent, order: [...playing, ...(sent.order ?? [])] };
    const totals = getTotals(cart);
    // A room and a table on one bill can have different rates.
    const rates = new Set(
      cart.order.flatMap(({ taxCodeFixed, taxRateFixed }) =>
        taxCodeFixed === 'PAJAK_HIBURAN' && taxRateFixed ? [taxRateFixed] : [],
      ),
    );
    const [rate] = rates.size === 1 ? rates : [];
    const taxes = [...totals.taxAddedByCode].map(([code, amount]) => ({
      label: `${taxCodeLabel(code, t)}${code === 'PAJAK_HIBURAN' && rate ? ` ${rate}%` : ''}`,
      amount,
    }));
    const added = [
      { label: t('rental.do.discount'), amount: -totals.discount },
      ...taxes,
      { label: t('rental.do.service'), amount: totals.serviceCharge },
      { label: t('rental.do.rounding'), amount: totals.totalRounded - totals.total },
      {
        label: t('slip.paidAhead'),
        amount: -cart.paidToDate - cart.qrisArrived - amountOf(partsInHand(cart)),
      },
    ].filter(({ amount }) => amount !== 0);
    return { lines: cart.order, added, due: leftAfterParts(cart, totals) };
  }, [bill, playing, locale, knownItemsById, outlet, hand, t]);
}
