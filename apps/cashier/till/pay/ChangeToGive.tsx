import { cartItemCount } from '@meradin/domain/bill/billLine';
import { StyleSheet, View } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useChangeToGive } from './goOnAfterPay';

/** The change of the last customer, above the first goods of the next one. */
export function ChangeToGive() {
  const t = useT();
  const { tonesGreen } = useThemeOnly();
  const isFirst = useCart(({ order }) => cartItemCount(order) < 2);
  const amount = useChangeToGive();
  if (!isFirst || amount === 0) return null;
  return (
    <View role="status" style={[styles.band, { backgroundColor: tonesGreen.bg }]}>
      <Text style={[styles.text, { color: tonesGreen.fg }]}>{t('shop.lastChange')}</Text>
      <Rupiah amount={amount} symbolColor={tonesGreen.fg} style={[styles.amount, { color: tonesGreen.fg }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  band: {
    height: 52,
    marginHorizontal: 16,
    marginBottom: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    borderRadius: 14,
  },
  text: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  amount: { fontSize: 20, lineHeight: 24, fontWeight: '800' },
});
