/*
 * Turns the kitchen output status into a one-line strip above or below the order's other parts,
 * with a text and colours for each status. Except for atTill, pressing the strip opens the kitchen
 * output sheet.
 */
import { isTimeLine } from '@meradin/domain/bill/billLine';
import { StyleSheet, View } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { openSheet } from '../sheets';
import { useKitchenOutput } from './kitchenOutput';

/**
 * The status none has no text. The early return in the component rules it out before the lookup,
 * and a new status needs an entry here.
 */
const TEXT = {
  notice: 'kitchenOut.status',
  noDisplay: 'kitchenOut.statusNoDisplay',
  chosen: 'kitchenOut.statusChosen',
  atTill: 'kitchenOut.statusAtTill',
} as const;

/** Says how the kitchen hears of this order where it isn't by this till, or that it does from nobody but the cashier. */
export function KitchenStatusLine() {
  const t = useT();
  const theme = useThemeOnly();
  const { status } = useKitchenOutput();
  // Lines of time and rental fines don't count, so an order of nothing else shows no strip. An
  // order without lines passes as well, since every is true for an empty array.
  const isEmpty = useCart((cart) => cart.order.every((line) => isTimeLine(line) || line.rentalFine));
  if (status === 'none' || isEmpty) return null;

  // Settled states get the quiet chip colours; notice and noDisplay get gold.
  const isFine = status === 'chosen' || status === 'atTill';
  const { bg, fg } = isFine ? { bg: theme.chip, fg: theme.textSub } : theme.tonesGold;
  const text = t(TEXT[status]);
  const words = (
    <>
      <I.Print size={18} color={fg} />
      <Text numberOfLines={1} style={[styles.text, { color: fg }]}>
        {text}
      </Text>
    </>
  );
  // The same words without a press, a manage label or a chevron.
  if (status === 'atTill') return <View style={[styles.strip, { backgroundColor: bg }]}>{words}</View>;
  const manage = t('kitchenOut.manage');
  // With a reach of 4 above and below, the strip of 36 comes to 44.
  return (
    <Press
      testID="order-kitchen-status"
      label={`${text} · ${manage}`}
      onPress={() => openSheet({ kind: 'kitchenOutput' })}
      reach={{ top: 4, bottom: 4 }}
      style={[styles.strip, { backgroundColor: bg }]}
    >
      {words}
      <Text style={[styles.manage, { color: fg }]}>{manage}</Text>
      <I.Chevron size={16} color={fg} />
    </Press>
  );
}

const styles = StyleSheet.create({
  strip: {
    height: 36,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    marginTop: 4,
    marginBottom: 8,
    paddingLeft: 14,
    paddingRight: 10,
    borderRadius: 14,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  manage: { fontSize: 14, lineHeight: 18, fontWeight: '700' },
});
