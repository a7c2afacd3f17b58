/*
 * Draws the deposit as one large amount and, under it, a row of shares that can be tapped instead
 * of typed. It keeps no state: the figures come in through props, and a press goes out through
 * `onType` or `onChoose`, so the amount changes only when the parent passes new figures. A locked
 * deposit is still shown, but neither the amount nor the chips can be pressed.
 */
import { dpChips } from '@meradin/domain/preorder/visitDeposit';
import type { VisitFigures } from '@meradin/domain/preorder/visitFigures';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** How much of what is ordered is paid now, with shares to choose from. */
export function DepositEntry(props: {
  figures: VisitFigures;
  /** The outlet decides how much it is. */
  isLocked: boolean;
  /** Its keys stand below; else a press on the amount opens them. */
  hasKeys: boolean;
  /**
   * Not called while the keys are already there or the outlet has fixed the amount: the press is
   * disabled in both cases.
   */
  onType: () => void;
  /**
   * Gets the amount of the chip, not its percentage, so the caller has no share to work out or
   * round again.
   */
  onChoose: (amount: number) => void;
}) {
  const { isLocked, hasKeys } = props;
  // Chips are shares of `depositOf`, while `deposit` is what stands now. A `minimum` of 0 hides
  // its line. Falling below it only changes colours here: the line turns gold and smaller chips
  // are muted, but they can still be chosen.
  const { deposit, depositOf, minimum, isBelowMinimum } = props.figures;
  const t = useT();
  const theme = useThemeOnly();
  return (
    <>
      <Press
        label={`${t('preorderVisit.deposit')} ${fmtIDR(deposit)}`}
        disabled={hasKeys || isLocked}
        onPress={props.onType}
        style={[styles.figure, { borderColor: hasKeys && !isLocked ? theme.brand : theme.chipBorder }]}
      >
        <View style={styles.row}>
          <SubText style={styles.small}>{t('preorderVisit.deposit')}</SubText>
          {minimum > 0 && (
            <Text
              testID="preorder-data-minimum"
              style={[styles.small, { color: isBelowMinimum ? theme.tonesGold.fg : theme.textSub }]}
            >
              {t('preorderVisit.minimum', { amount: fmtNum(minimum) })}
            </Text>
          )}
        </View>
        <Text style={[styles.deposit, !hasKeys && styles.lower]}>{fmtNum(deposit)}</Text>
      </Press>
      <View style={[styles.chips, isLocked && styles.off]}>
        {dpChips(depositOf).map(({ pct, amount }) => {
          // Compared by amount, so a typed sum that equals a share lights its chip too. Without
          // the check for 0, a deposit of 0 would light each chip whose share is 0.
          const isOn = amount > 0 && amount === deposit;
          return (
            <Press
              key={pct}
              testID={`preorder-data-chip-${pct}`}
              selected={isOn}
              disabled={isLocked}
              onPress={() => props.onChoose(amount)}
              style={[styles.chip, { borderColor: isOn ? theme.text : theme.chipBorder }]}
            >
              <Text style={[styles.share, !isOn && amount < minimum && { color: theme.textMuted }]}>
                {pct === 100 ? t('preorderVisit.pay.full') : `${pct}%`}
              </Text>
              <SubText style={styles.of}>{fmtNum(amount)}</SubText>
            </Press>
          );
        })}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  figure: { paddingHorizontal: 18, paddingVertical: 12, borderWidth: 2, borderRadius: 18 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  small: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  deposit: { fontSize: 42, lineHeight: 52, fontWeight: '700', fontVariant: ['tabular-nums'] },
  lower: { fontSize: 28, lineHeight: 36 },
  chips: { flexDirection: 'row', gap: 8 },
  off: { opacity: 0.45 },
  chip: {
    flex: 1,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: 14,
  },
  share: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  of: { fontSize: 12.5, lineHeight: 16, fontVariant: ['tabular-nums'] },
});
