/*
 * Shows what the cart's promotions do for one line as a single small green text, or renders
 * nothing when none of them touches that line.
 */
import { StyleSheet } from 'react-native';
import { promosOfLine } from '../../cart/billPromotions';
import { useCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { linePromoText } from '../../payment/linePromoText';

/** Which units of a line are free. A text as its state: what happens to other lines draws nothing anew. */
export function LinePromos({ lineId }: { lineId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const told = useCart((cart) => {
    // Totals are only computed when the cart has promotions. Otherwise the list stays empty, joins
    // to an empty text, and the component returns null.
    const promo = cart.promotions.length > 0 ? getTotals(cart).promo : null;
    const own = promo ? promosOfLine(promo, lineId) : [];
    return own.map((one) => linePromoText(one, t, locale)).join(', ');
  });
  if (told === '') return null;
  return <Text style={[styles.told, { color: theme.tonesGreen.fg }]}>{told}</Text>;
}

const styles = StyleSheet.create({ told: { fontSize: 12.5, lineHeight: 16, fontWeight: '600' } });
