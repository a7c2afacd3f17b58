import { useT } from '../i18n/I18nProvider';
import { CTRL, GAP, MEMBER_NAME_CAP } from '../shell/tablet/barMetrics';
import { estimateChipWidth } from '../shell/tablet/barWidths';
import type { TopBarProps } from '../shell/tablet/TopBar';
import { useCart } from './cartStore';
import { OrderBar, placeOf } from './OrderBar';
import { useShownOrderTypes } from './orderTypes';

const TRACK_PADDING = 6;

/** The order's chips with the width that they take in full, so that the bar knows what to shorten. */
export function useOrderBar(): TopBarProps['order'] {
  const t = useT();
  const cart = useCart((now) => now);
  const types = useShownOrderTypes(cart.orderType);
  const { key, value } = placeOf(cart);

  const track = types.reduce((sum, type) => sum + estimateChipWidth({ text: t(`orderType.${type}`) }), 0);
  const icons = types.length * CTRL;
  const place = estimateChipWidth({
    text: value ? t(`topbar.${key}Tpl`, { value }) : t(`topbar.${key}`),
    icon: true,
    chevron: true,
    capText: 200,
  });
  const member = cart.customer
    ? estimateChipWidth({ text: cart.customer.name, icon: true, close: true, capText: MEMBER_NAME_CAP }) + GAP
    : 0;
  return {
    estimate: {
      orderChips: track + TRACK_PADDING + GAP + place + GAP + member,
      customerEmpty: !cart.customer,
      orderTypeExtra: types.length > 1 ? Math.max(0, track - icons) : 0,
    },
    render: (fit) => <OrderBar fit={fit} />,
  };
}
