/*
 * Offers amounts for the opening float as chips. floatPresets gets the prior shift's float and
 * drawer count and returns up to two amounts with a text of their own and a list of plain ones,
 * drawn in that order. What is chosen, what a pick does and whether the chips are disabled pass
 * unchanged to each QuickAmount.
 */
import { formatIDR, formatNumber } from '@meradin/domain';
import { ScrollView, StyleSheet } from 'react-native';
import type { PriorClosedShift } from '../api/shifts';
import { useT } from '../i18n/I18nProvider';
import { floatPresets, PHONE_PRESETS, priorDrawerCount } from './openingFloat';
import { QuickAmount } from './QuickAmount';

/** The phone's quick amounts, likeliest first, in a row that scrolls sideways. */
export function FloatChips({
  prior,
  ...chip
}: {
  prior: PriorClosedShift | null;
  chosen: number;
  onPick: (amount: number) => void;
  disabled: boolean;
}) {
  const t = useT();
  const { drawer, last, amounts } = floatPresets(
    prior?.opening_float,
    priorDrawerCount(prior),
    PHONE_PRESETS,
  );
  // The checks are against null because 0 is an amount too: a drawer counted as empty still gets
  // its chip.
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.row}
      contentContainerStyle={styles.chips}
    >
      {drawer !== null && (
        <QuickAmount
          {...chip}
          amount={drawer}
          text={t('phone.auth.shift.lastCountTpl', { amount: formatIDR(drawer) })}
        />
      )}
      {last !== null && (
        <QuickAmount
          {...chip}
          amount={last}
          text={t('phone.auth.shift.lastFloatTpl', { amount: formatIDR(last) })}
        />
      )}
      {amounts.map((amount) => (
        <QuickAmount {...chip} key={amount} amount={amount} text={formatNumber(amount)} />
      ))}
    </ScrollView>
  );
}

/**
 * A ScrollView grows by default; without flexGrow 0 the row would take up spare height.
 */
const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  chips: { gap: 8, paddingHorizontal: 16 },
});
