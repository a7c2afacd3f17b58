import { useEffect } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useLacksOutlet } from '../api/outlet/useTillOutlet';
import { changeCart, useCart } from '../cart/cartStore';
import { renameLines } from '../cart/renameLines';
import { useCatalog } from '../catalog/useCatalog';
import { useLocale } from '../i18n/I18nProvider';
import { useSlow } from '../kit/load/SlowLine';
import { orderPaneWidthFor, PAIR_FROM, RAIL_WIDTH } from '../kit/phone/gridLayout';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { useTillKind } from '../order/tillKind';
import { useCurrentView } from '../shell/currentView';
import { useIdleSellRestPoint } from '../shell/update/restPoints';
import { useRefusedCancels } from './cancel/useRefusedCancels';
import { usePromotionsFollowCart } from './discount/usePromotionsFollowCart';
import { KasirScreen } from './KasirScreen';
import { ProductPane } from './menu/ProductPane';
import { startNewOrder } from './menu/sellFilter';
import { OutletMissing } from './OutletMissing';
import { TicketPane } from './order/TicketPane';
import { usePostSaleRefresh } from './pay/refreshAfterSale';
import { useTakenUpNotice } from './pay/useTakenUpNotice';
import { useTableFirstCarryOver } from './place/tableFirstCarryOver';
import { useFollowParty } from './place/useFollowParty';
import { KnowsPeople } from './queue/KnowsPeople';
import { ServiceSell } from './queue/ServiceSell';
import { useFollowedBill } from './rounds/useFollowedBill';
import { StockRefusals } from './scan/StockRefusals';
import { TillScanner } from './scan/TillScanner';
import { TillSheets } from './TillSheets';
import { useCustomerOfToday } from './useCustomerOfToday';
import { useDrainToasts } from './useDrainToasts';
import { useKnowsPrices } from './useKnowsPrices';

/** The screen that a cashier looks at all day. */
export const SellView = () => (
  <>
    <Selling />
    <TillSheets />
    <TillScanner />
    <StockRefusals />
    <SellingEffects />
  </>
);

const OUTLET_LATE_MS = 1500;

function Selling() {
  const hasRoom = useHasRoomForBoth();
  const { hasPeople } = useTillKind();
  if (useSlow(useLacksOutlet(), OUTLET_LATE_MS)) return <OutletMissing />;
  if (!hasRoom) return <KasirScreen />;
  return hasPeople ? <ServiceSell /> : <TabletSell />;
}

const useHasRoomForBoth = (): boolean => {
  const { width } = useWindowDimensions();
  return !useIsPhone() && width >= PAIR_FROM;
};

/** Draws nothing, so that a new catalog redraws only what it changes. */
function SellingEffects() {
  const { knownItemsById } = useCatalog();
  const locale = useLocale();
  useEffect(() => changeCart((cart) => renameLines(cart, knownItemsById, locale)), [knownItemsById, locale]);
  useFollowedBill();
  useCustomerOfToday();
  useFollowParty();
  useRefusedCancels();
  usePostSaleRefresh();
  useDrainToasts();
  useTakenUpNotice();
  useTableFirstCarryOver();
  usePromotionsFollowCart();
  const isShown = useCurrentView() === 'kasir';
  useIdleSellRestPoint(useCart(({ order, orderId }) => order.length === 0 && !orderId) && isShown);
  const epoch = useCart((cart) => cart.epoch);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the next guest wants something else.
  useEffect(startNewOrder, [epoch]);
  return useTillKind().hasPeople ? <KnowsPeople /> : null;
}

/** What there is at the left, the order at the right. */
function TabletSell() {
  const { width } = useWindowDimensions();
  const order = orderPaneWidthFor(width);
  const isKnown = useKnowsPrices();
  return (
    <View style={styles.work}>
      <ProductPane startWidth={width - RAIL_WIDTH - order} />
      {isKnown ? <TicketPane width={order} /> : <View style={{ width: order }} />}
    </View>
  );
}

const styles = StyleSheet.create({ work: { flex: 1, flexDirection: 'row', minHeight: 0 } });
