import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { orderPaneWidthFor } from './gridLayout';
import { MenuPane } from './MenuPane';
import { OrderPane } from './OrderPane';
import { TillSheets } from './TillSheets';

const RAIL = 96;

/** The screen that a cashier looks at all day: what there is at the left, the order at the right. */
export function SellView() {
  const { width } = useWindowDimensions();
  const order = orderPaneWidthFor(width);
  return (
    <View style={styles.work}>
      <MenuPane startWidth={width - RAIL - order} />
      <OrderPane width={order} />
      <TillSheets />
    </View>
  );
}

const styles = StyleSheet.create({ work: { flex: 1, flexDirection: 'row', minHeight: 0 } });
