/*
 * Draws one switch for each charge of the outlet and, below them, the one for a price that
 * includes tax. State stays with the caller: each switch only reports a partial change. Turning on
 * applyPpn also clears applyPb1 in that same change where the outlet has pb1_spares_ppn, so the
 * two never pass through a state with both on.
 */
import { View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import type { OpenItem } from '../../order/openItem';
import { pricingOrderType } from '../../order/orderType';
import { bearsCharge, openLineChargesFor } from './openLineChargesFor';

/** Which taxes it bears, and whether its price holds them. */
export function ChargeSwitches(props: { item: OpenItem; onChange: (change: Partial<OpenItem>) => void }) {
  const t = useT();
  const { item, onChange } = props;
  const orderType = useCart((cart) => pricingOrderType(cart.orderType, cart.platform));
  const outlet = useTillOutlet();
  const charges = openLineChargesFor(outlet, orderType);
  // A charge that is off for this order type doesn't count, even if the item's flag is on. When
  // none is left, the inclusive switch goes and the last charge rows close the list.
  const bears = charges.some((charge) => bearsCharge(charge, item, outlet) && !charge.isOffForType);
  return (
    <View>
      {charges.map(({ code, flag, ratePct, isOffForType }) => (
        <ToggleRow
          key={code}
          label={`${code} ${String(ratePct).replace('.', ',')}%`}
          desc={isOffForType ? t('openItem.chargeOffForType') : undefined}
          value={bearsCharge({ flag }, item, outlet) && !isOffForType}
          disabled={isOffForType}
          onChange={(on) =>
            onChange({
              [flag]: on,
              ...(on && flag === 'applyPpn' && outlet?.pb1_spares_ppn && { applyPb1: false }),
            })
          }
          last={!bears}
        />
      ))}
      {bears && (
        <ToggleRow
          label={t('openItem.taxInclusive')}
          value={item.taxInclusive}
          onChange={(taxInclusive) => onChange({ taxInclusive })}
          last
        />
      )}
    </View>
  );
}
