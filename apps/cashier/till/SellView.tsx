import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { orderPaneWidthFor } from './gridLayout';
import { MenuPane } from './MenuPane';
import { OrderPane } from './OrderPane';
import { PhoneSell } from './PhoneSell';
import { TillSheets } from './TillSheets';

/** The screen that a cashier looks at all day. */
export const SellView = () => (
  <>
    {useIsPhone() ? <PhoneSell /> : <TabletSell />}
    <TillSheets />
  </>
);

const RAIL = 96;

/** What there is at the left, the order at the right. */
function TabletSell() {
  const { width } = useWindowDimensions();
  const order = orderPaneWidthFor(width);
  return (
    <View style={styles.work}>
      <MenuPane startWidth={width - RAIL - order} />
      <OrderPane width={order} />
    </View>
  );
}

const styles = StyleSheet.create({ work: { flex: 1, flexDirection: 'row', minHeight: 0 } });
