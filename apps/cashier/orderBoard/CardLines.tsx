/*
 * Draws the lines of an order as a compact list, cut off after a given number with a count of the
 * rest below. A line has its quantity and name and, where it has them, its options, note and an
 * allergy mark; a pill tells its kitchen state. Nothing here keeps state: the parent decides
 * through `tellsState` and `most` how much shows.
 */
import { formatWeighedQty } from '@meradin/domain/money/weighedRate';
import { StyleSheet, View } from 'react-native';
import { KitchenStatePill } from '../bills/KitchenStatePill';
import { useT } from '../i18n/I18nProvider';
import { fmtQty } from '../kit/format/quantity';
import { I } from '../kit/icons/I';
import { MutedText, SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { CartLine } from '../order/cartLine';
import { splitOrderNote } from '../order/orderNote';

interface CardLinesProps {
  lines: readonly CartLine[];
  /** Whether a line says how far the kitchen is with it; by default only what was cancelled does. */
  tellsState?: (state: CartLine['kitchenState']) => boolean;
  /**
   * How many lines show before the rest are merely counted; without it the whole list does.
   */
  most?: number;
}

/** What was ordered, as the kitchen and the waiter need it: no prices. */
export function CardLines({ lines, tellsState = () => false, most = lines.length }: CardLinesProps) {
  const t = useT();
  // With 7 lines and `most` at 5 this is 2, which the text below the list names. When `most`
  // exceeds the list it turns negative, and no text shows.
  const more = lines.length - most;
  return (
    <View style={styles.lines}>
      {lines.slice(0, most).map((line) => (
        <Line key={line.id} line={line} tellsState={tellsState(line.kitchenState)} />
      ))}
      {more > 0 && <MutedText style={styles.detail}>{t('orders.board.moreLinesTpl', { n: more })}</MutedText>}
    </View>
  );
}

function Line({ line, tellsState }: { line: CartLine; tellsState: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const isGone = line.kitchenState === 'cancelled';
  // `false` for a line that stands, which a style array skips, so quantity, name and options can
  // all take it without a condition of their own.
  const gone = isGone && { color: theme.textMuted, textDecorationLine: 'line-through' as const };
  // Whether a note is meant for the whole order is read out of the note itself; such a note gets a
  // wording that says so.
  const { isOrderScoped, text: note } = splitOrderNote(line.note);
  // Without modifiers this is an empty string, and their row is left out.
  const options = (line.modifiers ?? []).join(' · ');
  return (
    <View style={styles.line}>
      <Text style={[styles.qty, gone]}>
        {line.qtyUnitLabel ? formatWeighedQty(line.qty, line.qtyUnitLabel) : `${fmtQty(line.qty)}×`}
      </Text>
      <View style={styles.texts}>
        <Text style={[styles.name, gone]}>{line.name}</Text>
        {options !== '' && <SubText style={[styles.detail, gone]}>{options}</SubText>}
        {note !== '' && (
          <Text style={[styles.detail, styles.note, { color: theme.tonesGold.fg }]}>
            {isOrderScoped ? t('orders.note.orderScopedTpl', { note }) : note}
          </Text>
        )}
        {line.allergy && (
          <View style={[styles.allergy, { backgroundColor: theme.tonesRose.bg }]}>
            <I.AlertTri size={14} color={theme.tonesRose.fg} strokeWidth={2.1} />
            <Text style={[styles.allergyText, { color: theme.tonesRose.fg }]}>{t('lineRow.allergy')}</Text>
          </View>
        )}
      </View>
      {(isGone || tellsState) && line.kitchenState && <KitchenStatePill state={line.kitchenState} />}
    </View>
  );
}

const styles = StyleSheet.create({
  lines: { gap: 6 },
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  qty: { minWidth: 26, fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  detail: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  note: { fontWeight: '600' },
  allergy: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: 22,
    marginTop: 2,
    paddingHorizontal: 8,
    borderRadius: 11,
  },
  allergyText: { fontSize: 12, lineHeight: 16, fontWeight: '700' },
});
