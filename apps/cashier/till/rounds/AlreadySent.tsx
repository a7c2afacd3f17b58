/*
 * Sums up the lines at the front of the cart's order, up to `baseline`, in one row that can be
 * pressed: how many items they hold and what they come to. It reads the cart itself and leaves to
 * its parent what a press does.
 */
import { cartItemCount, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { addAmounts } from '@meradin/domain/money/amounts';
import { StyleSheet } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Above the new lines: the total below them counts what the kitchen has, too. */
export function AlreadySent({ onPress }: { onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { order, baseline } = useCart((cart) => cart);
  if (baseline === 0) return null;
  // `baseline` is a count from the start of the order: with 2 of 5 lines sent, those at 0 and 1
  // are taken and the other three are left out. This holds only while sent lines stand before new
  // ones.
  const sent = order.slice(0, baseline);
  // Each line counts after its own discount: 50,000 with 5,000 off adds 45,000.
  const amount = addAmounts(sent.map((line) => lineGross(line) - lineDiscountGross(line)));
  const muted = { color: theme.textSub };
  return (
    <Press
      onPress={onPress}
      reach={{ top: 2, bottom: 2 }}
      style={[styles.row, { backgroundColor: theme.chip }]}
    >
      <Text numberOfLines={1} style={[styles.text, muted]}>
        {t('order.alreadySentTpl', { n: cartItemCount(sent) })}
      </Text>
      <Text style={[styles.amount, muted]}>{fmtNum(amount)}</Text>
      <I.Chevron size={16} color={theme.textMuted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 40,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    marginBottom: 4,
    paddingLeft: 14,
    paddingRight: 10,
    borderRadius: 14,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  amount: { fontSize: 14, lineHeight: 18, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
