import { useT } from '../i18n/I18nProvider';
import type { TopBarProps } from '../shell/tablet/TopBar';
import { useCartAbout } from './cartStore';
import { FnbBarOrder } from './FnbBarOrder';
import { fnbBarOrderEstimate } from './fnbBarOrderEstimate';
import { shownOrderTypes, useOfferedOrderTypes } from './orderTypes';

/** The order's chips for the top bar. */
export function useFnbBarOrder(): TopBarProps['order'] {
  const t = useT();
  const cart = useCartAbout();
  const shown = shownOrderTypes(useOfferedOrderTypes(), cart.orderType);
  return {
    estimate: fnbBarOrderEstimate(cart, shown, t),
    render: (fit) => <FnbBarOrder fit={fit} />,
  };
}
