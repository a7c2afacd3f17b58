import { formatNumber } from '@meradin/domain/money/formatIDR';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { useIsPadTight } from '../../../kit/pad/padRoom';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { FittedAmount } from '../../../payment/FittedAmount';
import type { CloseSize } from '../closeSize';

/** What was counted, and what that means. */
export function CountFigures(props: {
  size: CloseSize;
  label: string;
  counted: number;
  hasCount: boolean;
  /** Takes the keys itself: no row of the list does. */
  isTyped: boolean;
  /** Null for whoever must not know it yet. */
  expected: number | null;
  expectedLabel: string;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { size, counted, hasCount, expected } = props;
  const isSmall = size.isPhone || size.isSideways;
  const isTight = useIsPadTight();
  // It only says that there is nothing to read yet.
  const isAlone = isTight && expected === null;
  const width = isAlone ? size.room : Math.floor((size.room - 12) / 2);
  const block = [styles.block, isSmall && styles.low, isTight && styles.oneLine, { width }];
  const difference = expected === null ? null : counted - expected;
  const neutral = { bg: theme.chip, fg: theme.text };
  const tone =
    !hasCount || difference === null || difference < 0
      ? neutral
      : difference === 0
        ? theme.tonesGreen
        : theme.tonesGold;
  const verdict =
    difference === 0
      ? 'closeShift.varianceExact'
      : (difference ?? 0) < 0
        ? 'closeShift.varianceShort'
        : 'closeShift.varianceOver';
  const figures = {
    size: isTight ? 18 : isSmall ? 24 : 36,
    lineHeight: isSmall ? 30 : 44,
    room: isTight ? width / 2 : width - (isSmall ? 28 : 36),
  };
  return (
    <View style={styles.row}>
      <View
        style={[
          block,
          styles.ringed,
          isSmall && styles.lowRinged,
          isTight && styles.oneLine,
          { borderColor: props.isTyped ? theme.brand : theme.chipBorder },
        ]}
      >
        <SubText numberOfLines={1} style={styles.label}>
          {props.label}
        </SubText>
        <View testID="counted" style={styles.typed}>
          <FittedAmount
            {...figures}
            amount={counted}
            color={hasCount ? theme.text : theme.chipBorder}
            symbolColor={theme.textMuted}
          />
          {props.isTyped && <View style={[styles.caret, { backgroundColor: theme.brand }]} />}
        </View>
      </View>
      {!isAlone && (
        <View aria-live="polite" style={[block, { backgroundColor: tone.bg }]}>
          {expected === null ? (
            <SubText style={styles.hint}>{t('closeShift.blind.hint')}</SubText>
          ) : !hasCount ? (
            <>
              <SubText numberOfLines={1} style={styles.label}>
                {props.expectedLabel}
              </SubText>
              <View style={styles.whole}>
                <FittedAmount {...figures} amount={expected} symbolColor={theme.textMuted} />
              </View>
            </>
          ) : (
            <>
              <View style={styles.verdict}>
                <Text numberOfLines={1} style={[styles.label, { color: tone.fg }]}>
                  {t(verdict)}
                </Text>
                {size.isRoomy && (
                  <Text numberOfLines={1} style={[styles.of, { color: tone.fg }]}>
                    {t('closeShift.ofTpl', { amount: formatNumber(expected) })}
                  </Text>
                )}
              </View>
              <View style={styles.whole}>
                <FittedAmount
                  {...figures}
                  amount={difference === 0 ? expected : Math.abs(difference!)}
                  color={tone.fg}
                  symbolColor={tone.fg}
                />
              </View>
            </>
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  block: {
    height: 100,
    justifyContent: 'space-between',
    paddingHorizontal: 18,
    paddingTop: 14,
    paddingBottom: 10,
    borderRadius: 18,
  },
  low: { height: 68, paddingHorizontal: 14, paddingTop: 9, paddingBottom: 6 },
  oneLine: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 10,
    paddingTop: 0,
    paddingBottom: 0,
  },
  ringed: { borderWidth: 2, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 8 },
  lowRinged: { paddingHorizontal: 12, paddingTop: 7, paddingBottom: 4 },
  /** Beside a long word the word gives way, never the sum. */
  whole: { flexDirection: 'row', flexShrink: 0 },
  typed: { flexDirection: 'row', alignItems: 'center' },
  caret: { width: 2, height: 24, marginLeft: 4, borderRadius: 1 },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  verdict: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  of: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  hint: { fontSize: 13.5, lineHeight: 18, fontWeight: '500' },
});
