import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { SmallChangeNotes } from './ChangeNotes';
import { computeChangeBreakdown } from './changeBreakdown';
import { FittedAmount } from './FittedAmount';
import type { Payment } from './usePayment';
import type { SheetSize } from './useSheetSize';

interface FigureProps {
  payment: Payment;
  isPhone: boolean;
  width: number;
}

/** What the guest hands over, and what goes back or is still missing. */
export function AmountFigures({ payment, size }: { payment: Payment; size: SheetSize }) {
  const { isPhone, panelWidth } = size;
  const left = isPhone ? panelWidth : Math.min(246, Math.round(panelWidth * 0.395));
  const right = isPhone ? panelWidth : panelWidth - left - 12;
  return (
    <View style={isPhone ? styles.stack : styles.row}>
      <HandedOver payment={payment} isPhone={isPhone} width={left} />
      <Rest payment={payment} isPhone={isPhone} width={right} />
    </View>
  );
}

function HandedOver({ payment, isPhone, width }: FigureProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { typed, choice } = payment;
  const label = payment.isCash ? t('paysheet.received') : payment.labelOf(choice.method, choice.custom?.name);
  return (
    <View style={[styles.block, styles.field, isPhone && styles.line, { width, borderColor: theme.brand }]}>
      <Text numberOfLines={1} style={[styles.label, styles.shrink, { color: theme.textSub }]}>
        {label}
      </Text>
      <View style={styles.typed}>
        <FittedAmount
          amount={Number(typed)}
          size={isPhone ? 30 : 42}
          lineHeight={isPhone ? 38 : 54}
          room={isPhone ? 200 : width - 48}
          color={typed ? theme.text : theme.chipBorder}
        />
        <View style={[styles.cursor, isPhone && styles.lowCursor, { backgroundColor: theme.brand }]} />
      </View>
    </View>
  );
}

function Rest({ payment, width }: FigureProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { open, typed, isCash, isSplit } = payment;
  const change = Number(typed) - open;
  const isShort = change < 0;

  if (typed === '' && open > 0 && !isSplit) {
    return (
      <View style={[styles.block, { width, backgroundColor: theme.chip }]}>
        <Text style={[styles.label, { color: theme.textSub }]}>{t('paysheet.change')}</Text>
        <Text style={[styles.hint, { color: theme.textMuted }]}>{t('paysheet.changeHint')}</Text>
      </View>
    );
  }
  const neutral = { bg: theme.chip, fg: theme.text };
  const tone = !isShort ? theme.tonesGreen : isSplit ? neutral : theme.tonesGold;
  const label =
    isSplit && (isShort || !isCash) ? 'paysheet.rest' : isShort ? 'paysheet.short' : 'paysheet.change';
  const manyNotes = change > 0 && computeChangeBreakdown(change).notes.length > 2;
  return (
    <View style={[styles.block, { width, backgroundColor: tone.bg }]}>
      <View style={styles.top}>
        <Text style={[styles.label, { color: tone.fg }]}>{t(label)}</Text>
        {change > 0 && !manyNotes && <SmallChangeNotes change={change} color={tone.fg} />}
      </View>
      <FittedAmount
        amount={Math.abs(change)}
        size={manyNotes ? 42 : 60}
        lineHeight={manyNotes ? 42 : 64}
        room={width - 40}
        color={tone.fg}
        symbolColor={tone.fg}
      />
      {manyNotes && <SmallChangeNotes change={change} color={tone.fg} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  stack: { gap: 8 },
  block: {
    height: 124,
    justifyContent: 'space-between',
    paddingHorizontal: 20,
    paddingTop: 16,
    paddingBottom: 12,
    borderRadius: 18,
  },
  field: { borderWidth: 2, paddingHorizontal: 18, paddingTop: 14, paddingBottom: 10 },
  line: { height: 60, flexDirection: 'row', alignItems: 'center', paddingTop: 0, paddingBottom: 0 },
  top: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', minHeight: 20 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  shrink: { flexShrink: 1 },
  hint: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
  typed: { flexDirection: 'row', alignItems: 'center' },
  cursor: { width: 2, height: 38, marginLeft: 5, borderRadius: 1 },
  lowCursor: { height: 28 },
});
