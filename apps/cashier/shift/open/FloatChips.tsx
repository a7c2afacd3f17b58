import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';
import { ScrollView, StyleSheet } from 'react-native';
import type { PriorClosedShift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { openFloatChips } from './openingFloat';
import { QuickAmount } from './QuickAmount';

const TEXTS = {
  drawer: 'phone.auth.shift.lastCountTpl',
  last: 'phone.auth.shift.lastFloatTpl',
} as const;

/** Quick amounts in a row that scrolls sideways. */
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
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.row}
      contentContainerStyle={styles.chips}
    >
      {openFloatChips(prior).map(({ kind, amount }) => (
        <QuickAmount
          {...chip}
          key={amount}
          amount={amount}
          text={kind === 'preset' ? formatNumber(amount) : t(TEXTS[kind], { amount: formatIDR(amount) })}
        />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  chips: { gap: 8, paddingHorizontal: 16 },
});
