/*
 * Draws one payment method as a selectable card: its recorded sum, the outlet's own methods
 * beneath it, and a badge with the state of the comparison. It keeps no state; selection and
 * figures come from the parent, and a press only reports the method back.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import type { CustomPaymentLine } from '@meradin/domain/shift/customPaymentLines';
import type { ReconRow } from '@meradin/domain/shift/noncashReconciliation';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { Press } from '../../../kit/Press';
import { MutedText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** A way to pay, with what was recorded and what was found. */
export const NoncashCard = memo(function NoncashCard(props: {
  row: ReconRow;
  label: string;
  /** The outlet's own ways to pay that run on it, each with a terminal or an app of its own. */
  own: readonly CustomPaymentLine[];
  /**
   * Changes the border colour and is handed to Press as its selected state.
   */
  isSelected: boolean;
  /**
   * Gets the method's code, not its label, from a press as well as from onReach.
   */
  onSelect: (method: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { row, label, isSelected } = props;
  // An auto row needs no typing: its card is disabled, and a match gets a wording of its own.
  const { recorded, diff, auto } = row;
  // Null and 0 are kept apart: null is not compared yet, 0 is a match. Any other difference gets
  // its sign written here, and Math.abs keeps the number from bringing a second one: −25,000
  // becomes one minus and the formatted 25,000.
  const badge =
    diff === null
      ? { tone: theme.tonesSteel, text: t('closeShift.noncash.unchecked') }
      : diff === 0
        ? {
            tone: theme.tonesGreen,
            text: t(auto ? 'closeShift.noncash.autoMatch' : 'closeShift.noncash.match'),
          }
        : { tone: theme.tonesGold, text: `${diff > 0 ? '+' : '−'}${formatNumber(Math.abs(diff))}` };
  // Each own method shows its sum after refunds: 300,000 gross with 50,000 refunded reads 250,000,
  // and a missing refund counts as 0. These lines only inform; the badge comes from the row's diff
  // alone.
  return (
    <Press
      testID={`noncash-${row.method}`}
      label={t('closeShift.noncash.amountA11yTpl', { method: label })}
      selected={isSelected}
      disabled={auto}
      onPress={() => props.onSelect(row.method)}
      onReach={() => props.onSelect(row.method)}
      style={[
        styles.card,
        {
          backgroundColor: theme.surface,
          borderColor: isSelected ? theme.brand : theme.surface,
          boxShadow: theme.liftShadow,
        },
      ]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {label}
        </Text>
        <MutedText style={styles.recorded}>
          {t('closeShift.noncash.recordedTpl', { amount: formatNumber(recorded) })}
        </MutedText>
        {props.own.map(({ name, gross_minor, refunded_minor = 0 }) => (
          <View key={name} style={styles.own}>
            <MutedText numberOfLines={1} style={[styles.recorded, styles.ownName]}>
              {name}
            </MutedText>
            <MutedText style={styles.recorded}>{formatNumber(gross_minor - refunded_minor)}</MutedText>
          </View>
        ))}
      </View>
      <View style={[styles.badge, { backgroundColor: badge.tone.bg }]}>
        <Text numberOfLines={1} style={[styles.badgeText, { color: badge.tone.fg }]}>
          {badge.text}
        </Text>
      </View>
    </Press>
  );
});

/**
 * The border is 2 wide in both states and merely takes the surface colour when unselected, so
 * selecting a card doesn't shift its content. The height is a minimum because own methods add
 * lines.
 */
const styles = StyleSheet.create({
  card: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 16,
    borderWidth: 2,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  recorded: { fontSize: 13.5, lineHeight: 18, fontVariant: ['tabular-nums'] },
  own: { flexDirection: 'row', gap: 8 },
  ownName: { flexShrink: 1 },
  badge: { height: 28, paddingHorizontal: 10, borderRadius: 14, justifyContent: 'center' },
  badgeText: { fontSize: 13, lineHeight: 17, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
