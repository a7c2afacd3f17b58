import { useCartAbout } from '../cart/cartStore';
import { shownOrderTypes, useOfferedOrderTypes } from '../cart/orderTypes';
import { useT } from '../i18n/I18nProvider';
import type { TopBarProps } from '../shell/tablet/TopBar';
import { FnbBarOrder, useHasPlace } from './FnbBarOrder';
import { fnbBarOrderEstimate } from './fnbBarOrderEstimate';

/** The order's chips for the top bar. */
export function useFnbBarOrder(): TopBarProps['order'] {
  const t = useT();
  const cart = useCartAbout();
  const shown = shownOrderTypes(useOfferedOrderTypes(), cart.orderType);
  return {
    estimate: fnbBarOrderEstimate(cart, shown, t, useHasPlace()),
    render: (fit) => <FnbBarOrder fit={fit} />,
  };
}
