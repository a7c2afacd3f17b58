/*
 * Draws a tag icon with a label that opens the discount sheet, and draws nothing when there is no
 * way to give a discount or no order to take it from.
 */
import { StyleSheet } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { openSheet } from '../sheets';
import { useManualDiscount } from './useManualDiscount';

/** Takes something off an order whose sums stand in little room. */
export function DiscountLink() {
  const t = useT();
  const { brandText } = useThemeOnly();
  // Selects a yes or no instead of the lines, so going from one line to two yields the same value.
  const isEmpty = useCart(({ order }) => order.length === 0);
  const { hasWay } = useManualDiscount();
  // Stands below the hooks, since an earlier return would change how many of them run between
  // renders.
  if (!hasWay || isEmpty) return null;
  return (
    <Press onPress={() => openSheet({ kind: 'discount' })} reach={12} style={styles.link}>
      <I.Tag size={16} color={brandText} />
      <Text style={[styles.label, { color: brandText }]}>{t('cta.promoDiscount')}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  link: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
