import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useCart } from './cartStore';

/** What the guests have paid ahead of their open bill. */
export function PartPaidNote() {
  const t = useT();
  const { bg, fg } = useThemeOnly().tonesGreen;
  const paid = useCart((cart) => cart.paidToDate);
  if (paid === 0) return null;
  return (
    <View testID="order-part-paid" style={[styles.strip, { backgroundColor: bg }]}>
      <I.Check size={18} color={fg} />
      <Text numberOfLines={1} style={[styles.text, { color: fg }]}>
        {t('order.partPaidTpl', { amount: fmtIDR(paid) })}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {
    height: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
