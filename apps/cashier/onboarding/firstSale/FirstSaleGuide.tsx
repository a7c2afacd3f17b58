/*
 * Shows numbered steps to the first sale until one is known of or somebody hides them. The outer
 * component compares the stored mark with the current outlet, and `Guide` gathers facts about
 * tables, menu, kitchen and rental for `firstSaleStepKeys`, which picks the texts. A sale can
 * become known through this till, the best sellers, the preorders or a saved drop-off. Ending the
 * guide clears the mark, and with it gone `children` are rendered instead.
 */
import { outletGroup } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { type ReactNode, useEffect, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { getCachedBestSellers, subscribeBestSellers } from '../../api/catalog/bestSellers';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { preorderBoard } from '../../api/preorder/board';
import { peekCachedTables } from '../../api/tables/tables';
import { tableFirstActive, useOfferedOrderTypes } from '../../cart/orderTypes';
import { useCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { useBoardWord } from '../../rental/boardWord';
import { useRentalConfig } from '../../rental/useRentalConfig';
import { TextLink } from '../../session/signin/TextLink';
import { tillPayMode, useKitchenOutput } from '../../till/order/kitchenOutput';
import { useHasSold } from '../../till/pay/lastSale';
import { useIsIntake } from '../../titipan/intake/intakeMode';
import { savedDropOff } from '../../titipan/intake/saveDropOff';
import { firstSaleStepKeys } from './firstSaleSteps';
import { endFirstSaleGuide, useFirstSaleGuide } from './guideMark';

/** Also while something else is on the screen. */
savedDropOff.subscribe(() => {
  // A change back to null leaves the mark alone. The subscription is made when the module loads
  // and stays for its lifetime.
  if (savedDropOff.get()) endFirstSaleGuide();
});

/** How a new business makes its first sale. Once it has sold something, or doesn't care, `children` stand there. */
export function FirstSaleGuide({ children }: { children?: ReactNode }) {
  const outlet = useTillOutlet();
  // The mark is an outlet's id, so a guide started for one outlet doesn't appear at another.
  return useFirstSaleGuide(outlet?.id) && outlet ? <Guide outlet={outlet} /> : children;
}

function Guide({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const theme = useThemeOnly();
  const { products, itemsById } = useCatalog();
  const types = useOfferedOrderTypes();
  // A plain read of the cache without a subscription: tables that aren't cached count as none, and
  // later ones are noticed only at the next render.
  const hasTables = (peekCachedTables(outlet.id)?.length ?? 0) > 0;
  const { config } = useRentalConfig();
  const hasTakenIn = useStore(savedDropOff) !== null;
  // Best sellers exist only where something was sold, so a list with entries also reveals a sale
  // made on another till.
  const soldElsewhere = useSyncExternalStore(subscribeBestSellers, () => getCachedBestSellers(outlet.id));
  const ahead = useSyncExternalStore(preorderBoard.subscribe, () => preorderBoard.peek(outlet.id));
  // `useHasSold` has to stay first: behind an `||` it would be skipped on some renders, which
  // breaks React's rule on hooks. A list that is missing or empty is no sale.
  const hasSold = useHasSold() || hasTakenIn || [soldElsewhere, ahead].some((list) => list?.length);
  // Clearing the mark changes a stored preference that components listen to, so it waits for an
  // effect instead of happening during render.
  useEffect(() => {
    if (hasSold) endFirstSaleGuide();
  }, [hasSold]);
  const payFirst = tillPayMode(outlet) === 'pay_first';
  // Whoever pays first is only asked for a table where the outlet wants to know it.
  const asksTable = hasTables && (!payFirst || tableFirstActive(outlet));
  const isPhone = useIsPhone();
  // A hall without rental units gets the ordinary steps, as it has nothing to start yet. For the
  // menu, an empty catalog gives `noMenu`; three items of which none is among `products` give
  // `noSellable`; one product is enough for `ready`.
  const steps = firstSaleStepKeys({
    isHall: outletGroup(outlet) === 'hiburan' && (config?.units.length ?? 0) > 0,
    isIntake: useIsIntake(),
    payFirst,
    sends: useKitchenOutput().isConnected,
    dineIn: types.includes('dinein') && asksTable,
    takeaway: types.includes('takeaway'),
    onPhone: isPhone,
    menu: itemsById.size === 0 ? 'noMenu' : products.length === 0 ? 'noSellable' : 'ready',
  });
  // Both words are handed to each step, whichever of them its text uses.
  const show = t(shopKey(outlet.vertical, 'order.show'));
  const board = t(`sidebar.${useBoardWord(outlet.id)}`);
  return (
    <View
      style={[
        styles.card,
        isPhone && styles.onPhone,
        { backgroundColor: theme.surface, borderColor: theme.rowRule },
      ]}
    >
      <Text role="heading" style={styles.title}>
        {t('firstSale.title')}
      </Text>
      {steps.map((key, at) => (
        <View key={key} style={styles.step}>
          <View style={[styles.number, { backgroundColor: theme.chip }]}>
            <Text style={styles.digit}>{at + 1}</Text>
          </View>
          <Text style={styles.text}>{t(key, { show, board })}</Text>
        </View>
      ))}
      <View style={styles.foot}>
        <MutedText style={styles.note}>{t('firstSale.noPrinter')}</MutedText>
        <TextLink label={t('firstSale.hide')} onPress={endFirstSaleGuide} />
      </View>
    </View>
  );
}

/**
 * `onPhone` is laid over `card` and changes only its margins, so it has to come after it in the
 * style array.
 */
const styles = StyleSheet.create({
  card: {
    marginVertical: 12,
    marginHorizontal: 16,
    paddingTop: 14,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: 16,
    gap: 10,
  },
  onPhone: { marginTop: 4, marginBottom: 8, marginHorizontal: 4 },
  title: { fontSize: 16, lineHeight: 21, fontWeight: '700' },
  step: { flexDirection: 'row', gap: 10 },
  number: { width: 24, height: 24, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  digit: { fontSize: 13, lineHeight: 18, fontWeight: '700' },
  text: { flex: 1, fontSize: 15, lineHeight: 22 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  note: { flex: 1, fontSize: 13, lineHeight: 18 },
});
