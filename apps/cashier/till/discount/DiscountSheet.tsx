/*
 * Chooses how the whole order is discounted: a bare pad when the business has neither offers nor
 * presets, else a large sheet with an offer tray and a keypad. Both use useGiveDiscount, where
 * null takes the discount away. In the large sheet the offers and the giving object are created
 * once at the top; the tray and the keys share the latter, and the sheet's width decides whether
 * they stand side by side or behind tabs.
 */
import { manualDiscountReason } from '@meradin/domain/promo/discountReason';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDiscountPresets } from '../../api/promo/discountPresets';
import { useCart } from '../../cart/cartStore';
import { discountBaseOf } from '../../cart/followDiscount';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { useIsCramped } from '../../kit/keyboard/useIsCramped';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { ModalCloseButton } from '../../kit/modal/ModalCloseButton';
import { useLargeSheetSize } from '../../kit/sheet/useLargeSheetSize';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { closeSheet } from '../sheets';
import { DiscountKeys } from './DiscountKeys';
import { DiscountPad } from './DiscountPad';
import { OfferTray } from './OfferTray';
import { TimeOfUnits } from './TimeOfUnits';
import { useGiveDiscount } from './useGiveDiscount';
import { useHasOffers } from './useManualDiscount';
import { useOffers } from './useOffers';

/** Takes something off the whole order: an offer of the business with one tap, or an amount that is typed. */
export function DiscountSheet() {
  const isPlain = !useHasOffers();
  // Presets that are not there yet count as none, so the bare pad may show first. The two views
  // are different components, so a change from one to the other starts with fresh state.
  const presets = useDiscountPresets() ?? [];
  return isPlain && presets.length === 0 ? <PadOnly /> : <OffersAndPad />;
}

/**
 * Leaves out typed, so DiscountPad treats the whole present amount as typed and offers it for
 * change.
 */
function PadOnly() {
  const t = useEditorText();
  const { give, hint } = useGiveDiscount();
  const { order, discount } = useCart((cart) => cart);
  return (
    <DiscountPad
      title={t('totals.discount')}
      of={discountBaseOf(order)}
      share={(percent) => t('discountSheet.shareTpl', { percent })}
      before={discount?.amount ?? 0}
      rule={discount?.rule}
      hint={hint}
      quick={<TimeOfUnits />}
      onClose={closeSheet}
      onSave={({ amount, why, percent: value }) => {
        // An empty or absent percentage gives no rule. The const assertion keeps kind as the
        // literal 'percent' instead of a plain string.
        const rule = value ? { kind: 'percent' as const, value } : undefined;
        // DiscountPad has already trimmed why, so an entry of spaces arrives empty and gets the
        // built reason.
        const reason =
          why || manualDiscountReason(value ? 'percent' : 'nominal', amount, discountBaseOf(order));
        // The pad's remove button saves an amount of 0, which becomes null here; the reason built
        // above is then dropped.
        void give(amount > 0 ? { amount, reason, rule } : null);
      }}
    />
  );
}

/** Narrower sheets show the offers or the pad. */
const BOTH_FROM = 740;

function OffersAndPad() {
  const t = useEditorText();
  const theme = useThemeOnly();
  // At a width of 740 the pad column takes its fixed 400 and leaves 340 for the tray. At 739 the
  // tabs take over.
  const isNarrow = useLargeSheetSize().width < BOTH_FROM;
  const found = useOffers();
  const presets = useDiscountPresets() ?? [];
  const giving = useGiveDiscount();
  const isCramped = useIsCramped();
  // The starting tab is settled once, when the sheet opens. Offers that turn up later do not pull
  // the cashier away from the pad.
  const [tab, setTab] = useState<'offers' | 'pad'>(() =>
    found.offers.length > 0 || presets.length > 0 ? 'offers' : 'pad',
  );
  const tray = <OfferTray found={found} giving={giving} />;
  const close = <ModalCloseButton accessibilityLabel={t('common.close')} onPress={closeSheet} />;
  // Where typing a discount is not offered, the tray stands alone at any width. Behind tabs,
  // DiscountKeys gets no close button because the head holds it, and it also reads that absence as
  // the sign to set its keys beside the entry on a sideways phone. A cramped screen drops the
  // head, but the chosen tab lives in state and stays.
  return (
    <LargeSheet label={t('cta.promoDiscount')} onClose={closeSheet} testID="discount-sheet">
      {!giving.isManualOffered ? (
        <View style={[styles.phone, { backgroundColor: theme.frameBg }]}>
          <View style={styles.head}>
            <Text style={styles.title}>{t('promo.tab')}</Text>
            {close}
          </View>
          {tray}
        </View>
      ) : isNarrow ? (
        <View style={[styles.phone, { backgroundColor: tab === 'offers' ? theme.frameBg : theme.surface }]}>
          {!isCramped && (
            <View style={styles.head}>
              <View style={styles.tabs}>
                <SegmentedTabs
                  fullWidth
                  segments={[
                    { id: 'offers', label: t('promo.tab') },
                    { id: 'pad', label: t('totals.discount') },
                  ]}
                  value={tab}
                  onChange={setTab}
                />
              </View>
              {close}
            </View>
          )}
          {tab === 'offers' ? tray : <DiscountKeys giving={giving} />}
        </View>
      ) : (
        <View style={styles.columns}>
          <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>{tray}</View>
          <View style={[styles.paper, { backgroundColor: theme.surface }]}>
            <DiscountKeys giving={giving} close={close} />
          </View>
        </View>
      )}
    </LargeSheet>
  );
}

const styles = StyleSheet.create({
  columns: { flex: 1, flexDirection: 'row' },
  tray: { flex: 1, minWidth: 0 },
  paper: { width: 400 },
  phone: { flex: 1 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 4, padding: 12, paddingBottom: 4 },
  tabs: { flex: 1 },
  title: { flex: 1, paddingLeft: 16, fontSize: 20, lineHeight: 28, fontWeight: '700' },
});
