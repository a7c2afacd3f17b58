import { useEffect, useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useTillOutlet, useTillPairing } from '../api/outlet/useTillOutlet';
import { catalogLists } from '../catalog/catalogStore';
import { useCostAccess } from '../catalog/costAccess';
import { useT } from '../i18n/I18nProvider';
import { ChipRow } from '../kit/controls/ChipRow';
import { I, type IconComponent } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useStore } from '../platform/createStore';
import { countDesk, followCounts } from './count/countDesk';
import { useCountShare } from './count/countLines';
import { SOON_DAYS } from './expiry/expiryText';
import { useExpiryRows } from './expiry/useExpiry';
import { daysUntil, useOutletToday } from './outletDay';
import { chooseDelivery, deliveries, NO_ORDER, wayOf } from './receive/deliveries';
import { useOpenOrders } from './receive/useOpenOrders';
import { useOtherOutlets } from './receive/useOtherOutlets';
import { openStockPlace, type StockPlace } from './stockPlace';

interface Way {
  place: StockPlace;
  icon: IconComponent;
  /** How much waits there. */
  count?: number;
}

/** One line for each. What a business has no use for isn't there. */
function useWays(): Way[] {
  const items = useStore(catalogLists)?.items;
  const today = useOutletToday();
  const servesFood = useTillOutlet()?.vertical === 'fnb';
  const seesCosts = useCostAccess().visible;
  const orders = useOpenOrders();
  const others = useOtherOutlets();
  const expiring = useExpiryRows().filter(({ expiry_date }) => daysUntil(expiry_date, today) <= SOON_DAYS);
  const hasBatches = useMemo(() => items?.some(({ tracks_batches }) => tracks_batches), [items]);
  const hasSerials = useMemo(() => items?.some(({ tracks_serials }) => tracks_serials), [items]);
  const ways: (Way | false)[] = [
    { place: 'count', icon: I.Rows },
    { place: 'receive', icon: I.Truck, count: orders?.length },
    // Further on, a phone shows nothing of it, and what spoils doesn't wait.
    hasBatches === true && { place: 'expiry', icon: I.Calendar, count: expiring.length },
    { place: 'order', icon: I.ShoppingCart },
    { place: 'deliveries', icon: I.Receipt },
    others.length > 0 && { place: 'transfer', icon: I.Swap },
    hasSerials === true && { place: 'serials', icon: I.Scan },
    servesFood && { place: 'production', icon: I.ChefHat },
    seesCosts && { place: 'movement', icon: I.Chart },
  ];
  return ways.filter((way) => way !== false);
}

function open(place: StockPlace): void {
  if (place === 'transfer' || place === 'order') chooseDelivery(place);
  else if (place === 'receive' && wayOf(deliveries.get().chosen) !== 'receive') chooseDelivery(NO_ORDER);
  openStockPlace(place);
}

/** What leads on from the list: one line above for each. */
export function StockWays() {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const ground = isPhone ? theme.surface : theme.chip;
  const outletId = useTillPairing()?.outletId;
  useEffect(() => (outletId ? followCounts(outletId) : undefined), [outletId]);
  const isCounting = useStore(countDesk, ({ open }) => Boolean(open));
  return (
    <ChipRow style={styles.strip} fadesInto={isPhone ? undefined : theme.surface}>
      {useWays().map(({ place, icon: Icon, count = 0 }) => (
        <Press
          key={place}
          label={t(`stock.place.${place}`)}
          onPress={() => open(place)}
          style={[styles.way, { backgroundColor: ground }]}
        >
          <Icon size={18} color={theme.textSub} />
          <Text style={styles.label}>{t(`stock.place.${place}`)}</Text>
          {count > 0 && <Text style={[styles.label, styles.count]}>{count}</Text>}
          {place === 'count' && isCounting && <CountShare />}
        </Press>
      ))}
    </ChipRow>
  );
}

/** "2/4" of the count that is being taken. */
function CountShare() {
  const { n, total } = useCountShare();
  return <Text style={[styles.label, styles.count]}>{`${n}/${total}`}</Text>;
}

const styles = StyleSheet.create({
  strip: { flexShrink: 1 },
  way: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  count: { fontWeight: '700', fontVariant: ['tabular-nums'] },
});
