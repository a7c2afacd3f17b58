import { useEffect } from 'react';
import { View } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { OrderTypeChip } from '../FnbBarOrder';
import { GuestNameSheet } from '../order/GuestNameSheet';
import { closeSheet } from '../sheets';
import { DeliverySheet } from './DeliverySheet';
import { TableSheet } from './TableSheet';

/** Where the order goes. How it is served can be changed here too, where the top bar is out of reach. */
export function PlaceSheet(props: { goOn?: () => void; titleKey?: string; moves?: boolean }) {
  const { goOn, titleKey, moves } = props;
  const isPhone = useIsPhone();
  const orderType = useCart((cart) => cart.orderType);
  const atTable = orderType === 'dinein';
  const done = () => {
    closeSheet();
    goOn?.();
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another type makes the table needless.
  useEffect(() => {
    if (goOn && !atTable) done();
  }, [atTable]);

  const above = (isPhone || goOn) && (
    <View style={{ flexDirection: 'row', paddingBottom: 16 }}>
      <OrderTypeChip />
    </View>
  );
  if (atTable) return <TableSheet titleKey={titleKey} moves={moves} above={above} onChosen={done} />;
  return orderType === 'delivery' ? <DeliverySheet above={above} /> : <GuestNameSheet above={above} />;
}
