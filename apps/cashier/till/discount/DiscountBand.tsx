import { isAutoDerivedReason, shareInReason } from '@meradin/domain/promo/discountReason';
import { memo, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { pickPromoName } from '../../cart/billPromotions';
import type { Cart } from '../../cart/cart';
import { getCart, useCart } from '../../cart/cartStore';
import { discountBaseOf } from '../../cart/followDiscount';
import { isLooking, whenLooked } from '../../cart/stockGuard';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { openUnit } from '../order/openUnit';
import { useOrderSums } from '../order/useOrderSums';
import { openSheet } from '../sheets';
import { useReducibleUnits } from './TimeOfUnits';
import { useManualDiscount } from './useManualDiscount';
import { useOffersFor } from './useOffers';

/** What is taken off the bill, for people who may take something off. Its place stays the same for all. */
export function DiscountBand() {
  const t = useT();
  const locale = useLocale();
  const discount = useCart((cart) => cart.discount);
  const base = useCart((cart) => discountBaseOf(cart.order));
  // An offer for another way to pay has ended once guests have handed something over.
  const { promo } = useOrderSums().totals;
  const applied = promo?.result.applied ?? [];
  const [promoted] = promo?.applied.filter(({ id }) => id === applied[0]?.promotionId) ?? [];
  if (promoted) {
    const name =
      applied.length > 1
        ? t('promo.countTpl', { n: applied.length })
        : pickPromoName(promoted.definition, locale);
    return <Band label={name} off={promo?.result.totalGross ?? 0} />;
  }
  if (!discount || discount.amount <= 0) return <Band label={t('cta.promoDiscount')} />;
  const { reason = '', amount } = discount;
  const isOwn = reason !== '' && !isAutoDerivedReason(reason);
  return (
    <Band
      label={isOwn ? reason : (shareInReason(reason) ?? t('totals.discount'))}
      off={Math.min(amount, base)}
    />
  );
}

/** Most taps on the menu change nothing of it. */
const Band = memo(function Band({ label, off }: { label: string; off?: number }) {
  const theme = useThemeOnly();
  const words = useEditorText();
  const toast = useToast();
  const isFoodless = useCart((cart) => discountBaseOf(cart.order) === 0);
  const units = useReducibleUnits();
  const { hasWay } = useManualDiscount();
  if (!hasWay && units.length === 0) return <View style={styles.band} />;

  const press = async () => {
    if (isLooking()) await whenLooked();
    // The screen may still show the order without the last tap.
    if (getCart().order.length > 0 || units.length > 0) open();
    else toast.show(words('order.empty'));
  };
  const open = () => {
    const [unit, ...others] = units;
    if (isFoodless && unit && others.length === 0) openUnit(unit.tableId, 'discount');
    else openSheet({ kind: 'discount' });
  };
  const isReduced = off !== undefined;
  const { bg, fg } = isReduced ? theme.tonesGreen : { bg: theme.chip, fg: theme.textSub };
  return (
    <View testID="order-discount-band" style={styles.band}>
      <Press
        testID="order-discount-open"
        onPress={() => void press()}
        style={[styles.chip, { backgroundColor: bg }]}
      >
        <I.Tag size={18} color={fg} />
        <Text numberOfLines={1} style={[isReduced && styles.rest, styles.label, { color: fg }]}>
          {label}
        </Text>
        {/* Half a sum would read like another one: the name gives way. */}
        {isReduced ? <Text style={[styles.off, { color: fg }]}>{`−${fmtIDR(off)}`}</Text> : <Fitting />}
        <I.Chevron size={18} color={fg} />
      </Press>
    </View>
  );
});

const PAUSE_MS = 400;

/** To try each promotion takes longer than a tap may: it waits until the cashier pauses. */
function useSettledCart(): Cart {
  const cart = useCart((now) => now);
  const [settled, setSettled] = useState(cart);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(cart), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [cart]);
  return settled;
}

/** Guests were promised them, and only whoever opens the sheet would see that this order can have one. */
function Fitting() {
  const t = useT();
  const { brandText } = useThemeOnly();
  const locale = useLocale();
  // What those guests pay is settled in the app.
  const isFromApp = useCart(({ platform }) => platform !== null);
  // One that was given and takes nothing off has ended.
  const [offer, ...others] = useOffersFor(useSettledCart()).offers.filter(({ isGiven }) => !isGiven);
  if (!offer || isFromApp) return <View style={styles.rest} />;
  return (
    <Text numberOfLines={2} style={[styles.fitting, { color: brandText }]}>
      {others.length > 0
        ? t('promo.fittingTpl', { n: others.length + 1 })
        : t('promo.fitsTpl', { name: pickPromoName(offer.promotion, locale) })}
    </Text>
  );
}

const styles = StyleSheet.create({
  band: { height: 60, paddingVertical: 8 },
  chip: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  rest: { flex: 1 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  // Two lines are as high as the band allows.
  fitting: { flex: 1, textAlign: 'right', fontSize: 14, lineHeight: 18, fontWeight: '600' },
  off: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
