/*
 * Shows the two amounts at the top of the payment sheet: what was typed, and what that leaves to
 * hand back or to collect. AmountFigures divides the width, and both blocks read the same payment,
 * so they change together with each key. Nothing is stored here; the difference, its colour and
 * its label are derived anew on each render.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PasteSpot } from '../kit/pad/PasteSpot';
import { MutedText, SubText, Text } from '../kit/text/Text';
import { useFontScale } from '../kit/text/textScale';
import { useThemeOnly } from '../kit/theme/useTheme';
import { SmallChangeNotes } from './ChangeNotes';
import { computeChangeBreakdown } from './changeBreakdown';
import { FittedAmount } from './FittedAmount';
import type { Payment } from './usePayment';
import type { SheetSize } from './useSheetSize';

/**
 * The width is that of the whole block, with its padding inside.
 */
interface FigureProps {
  payment: Payment;
  size: SheetSize;
  width: number;
}

/** What the guest hands over, and what goes back or is still missing. */
export function AmountFigures({ payment, size }: { payment: Payment; size: SheetSize }) {
  const { isPhone, isLow, isSideways, figuresWidth } = size;
  // A phone puts the blocks one above the other, except when it is low and not sideways.
  const isStacked = isPhone && (isSideways || !isLow);
  // Side by side, the left block takes a share of up to 246 and the right one the rest less the
  // gap of 12. At 600 wide and not low that is 237 and 351; at 700 the share would be 277, so it
  // stops at 246 and leaves 442.
  const left = isStacked ? figuresWidth : Math.min(246, Math.round(figuresWidth * (isLow ? 0.46 : 0.395)));
  const right = isStacked ? figuresWidth : figuresWidth - left - 12;
  return (
    <View style={isStacked ? styles.stack : styles.row}>
      <HandedOver payment={payment} size={size} width={left} />
      <Rest payment={payment} size={size} width={right} />
    </View>
  );
}

function HandedOver({ payment, size, width }: FigureProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { typed, choice } = payment;
  const { isLow } = size;
  // On a phone with enough height the label and the amount share one row, which needs smaller
  // figures.
  const isLine = size.isPhone && !isLow;
  // Cash is labelled as received; any other method shows its own name, or the name of the custom
  // one.
  const label = payment.isCash ? t('paysheet.received') : payment.labelOf(choice.method, choice.custom?.name);
  return (
    <View
      style={[
        styles.block,
        styles.field,
        isLine && styles.line,
        isLow && styles.low,
        size.isTight && styles.tight,
        { width, borderColor: theme.brand },
      ]}
    >
      <SubText numberOfLines={1} adjustsFontSizeToFit style={[styles.label, styles.shrink]}>
        {label}
      </SubText>
      <View style={styles.typed}>
        <FittedAmount
          amount={Number(typed)}
          size={isLow ? 26 : isLine ? 30 : 42}
          lineHeight={isLow ? 30 : isLine ? 38 : 54}
          room={isLine ? 200 : width - 48}
          color={typed ? theme.text : theme.chipBorder}
        />
        <View style={[styles.cursor, size.isPhone && styles.lowCursor, { backgroundColor: theme.brand }]} />
      </View>
      <PasteSpot />
    </View>
  );
}

/** Of the system's text size. Beyond, they would cover the change itself; they stand on the next page, too. */
const NOTES_UP_TO = 1.15;

/** Whoever types hears what it comes to. Else Android would draw the texts beside their view, not in it. */
const SAID = { role: 'status', 'aria-live': 'polite', collapsable: false } as const;

function Rest({ payment, size, width }: FigureProps) {
  const t = useT();
  const theme = useThemeOnly();
  const fontScale = useFontScale();
  const { open, typed, isCash, isSplit } = payment;
  const { isLow } = size;
  // With 85,000 open, 100,000 typed gives 15,000 to hand back and 50,000 gives -35,000, which is
  // still missing. An empty field counts as 0.
  const change = Number(typed) - open;
  const isShort = change < 0;

  // Before anything is typed the whole amount would appear as missing, so a hint stands here
  // instead. A split payment goes on, since what remains is of use from the start.
  if (typed === '' && open > 0 && !isSplit) {
    return (
      <View
        {...SAID}
        style={[
          styles.block,
          isLow && styles.low,
          size.isTight && styles.tight,
          { width, backgroundColor: theme.chip },
        ]}
      >
        <SubText style={styles.label}>{t('paysheet.change')}</SubText>
        {!isLow && <MutedText style={styles.hint}>{t('paysheet.changeHint')}</MutedText>}
      </View>
    );
  }
  // For an exact amount, and for a split part that doesn't cover the rest yet.
  const neutral = { bg: theme.chip, fg: theme.text };
  // Green is for money to hand back, and for the last part that was missing.
  const isGood = change > 0 || (isSplit && !isShort);
  // Gold is left for a single payment that falls short; in a split that is expected and stays
  // neutral.
  const tone = isGood ? theme.tonesGreen : isSplit || !isShort ? neutral : theme.tonesGold;
  // In a split the label speaks of the rest while some is missing, and also for methods other than
  // cash. Cash that covers the last part shows change, even if that is 0.
  const label =
    isSplit && (isShort || !isCash) ? 'paysheet.rest' : isShort ? 'paysheet.short' : 'paysheet.change';
  const showsNotes = change > 0 && !isLow && fontScale <= NOTES_UP_TO;
  // Up to two entries fit beside the label. With more they get a row of their own below, and the
  // amount shrinks from 60 to 42 to make room for it. The breakdown is computed here only if notes
  // are shown at all.
  const manyNotes = showsNotes && computeChangeBreakdown(change).notes.length > 2;
  return (
    <View
      {...SAID}
      style={[
        styles.block,
        isLow && styles.low,
        size.isTight && styles.tight,
        { width, backgroundColor: tone.bg },
      ]}
    >
      <View style={!isLow && styles.top}>
        <Text style={[styles.label, { color: tone.fg }]}>{t(label)}</Text>
        {showsNotes && !manyNotes && <SmallChangeNotes change={change} color={tone.fg} />}
      </View>
      <FittedAmount
        amount={Math.abs(change)}
        size={isLow ? 28 : manyNotes ? 42 : 60}
        lineHeight={isLow ? 32 : manyNotes ? 42 : 64}
        room={width - (isLow ? 28 : 40)}
        color={tone.fg}
        symbolColor={tone.fg}
      />
      {manyNotes && <SmallChangeNotes change={change} color={tone.fg} />}
    </View>
  );
}

/**
 * The order in the style arrays matters, since later entries win: tight comes after low, so its
 * height of 60 replaces 68, and low's side padding stays.
 */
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
  low: { height: 68, paddingHorizontal: 14, paddingTop: 8, paddingBottom: 6 },
  tight: { height: 60, paddingTop: 5, paddingBottom: 4 },
  top: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', minHeight: 20 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  shrink: { flexShrink: 1 },
  hint: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
  typed: { flexDirection: 'row', alignItems: 'center' },
  cursor: { width: 2, height: 38, marginLeft: 5, borderRadius: 1 },
  lowCursor: { height: 28 },
});
