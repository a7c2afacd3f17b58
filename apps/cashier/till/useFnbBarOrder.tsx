import { useCartAbout } from '../cart/cartStore';
import { shownOrderTypes, useOfferedOrderTypes } from '../cart/orderTypes';
import { useT } from '../i18n/I18nProvider';
import type { TopBarProps } from '../shell/tablet/TopBar';
import { FnbBarOrder, useHasPlace, useTabLabels } from './FnbBarOrder';
import { fnbBarOrderEstimate } from './fnbBarOrderEstimate';

/** The order's chips for the top bar. */
export function useFnbBarOrder(): TopBarProps['order'] {
  const t = useT();
  const cart = useCartAbout();
  const shown = shownOrderTypes(useOfferedOrderTypes(), cart.orderType);
  // A service shows no order types: its first tabs stand in their room.
  const [, ...tabs] = useTabLabels();
  return {
    estimate: fnbBarOrderEstimate(cart, shown, t, useHasPlace(), tabs),
    render: (fit) => <FnbBarOrder fit={fit} />,
  };
}
