/*
 * Draws a strip for the current order once useBillCheckState has something to report, and nothing
 * before that. The order id and the rounded total go into that hook, and its answer picks the
 * colours, the text and whether a press prints the bill again.
 */
import { StyleSheet } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useTotals } from '../../cart/useTotals';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockAt } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useTillActions } from '../order/actions';
import { useBillCheckState } from './useBillCheckState';

/** Says that the guests hold their bill, and when it has changed since. */
export function BillCheckNote() {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { billCheck } = useTillActions();
  const orderId = useCart((cart) => cart.orderId);
  // Lines from index baseline onwards count as drafts: with a baseline of 3, an order of 3 lines
  // has none and one of 4 has one.
  const hasDrafts = useCart(({ order, baseline }) => order.length > baseline);
  const state = useBillCheckState(orderId, useTotals().totalRounded);
  // Must stay below the hooks above, since React needs the same hook calls on every render.
  if (!state) return null;

  const { bg, fg } = state.isOutdated ? theme.tonesGold : { bg: theme.chip, fg: theme.textSub };
  const text = state.isOutdated
    ? t('billCheck.outdated')
    : t('billCheck.printedAtTpl', { time: clockAt(state.printedAt, locale) });
  // Drafts go to the kitchen first.
  const canPrint = state.isOutdated && !hasDrafts;
  // The strip is a button only for an outdated bill without drafts; otherwise it is disabled and
  // just informs.
  return (
    <Press
      testID="order-bill-check"
      disabled={!canPrint}
      onPress={billCheck}
      reach={{ top: 4, bottom: 4 }}
      style={[styles.strip, { backgroundColor: bg }]}
    >
      <I.Receipt size={18} color={fg} />
      <Text numberOfLines={1} style={[styles.text, { color: fg }]}>
        {text}
      </Text>
      {canPrint && <Text style={[styles.again, { color: fg }]}>{t('billCheck.printAgain')}</Text>}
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
    marginBottom: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  again: { fontSize: 14, lineHeight: 18, fontWeight: '700' },
});
