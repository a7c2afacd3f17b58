/*
 * Draws one size as a pressable row: its name, a muted note, a badge with the difference and the
 * figure that was found. The line and its count come in as props, while the blind setting is read
 * through a hook and withholds both the booked quantity and the badge. The same texts are joined
 * into the spoken label, except for the badge, which only shows on screen.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type Counted, type CountLine, expectedOf } from './countLines';
import { countText, differenceOf, fullText, signed } from './countTexts';
import { useStockCountBlind } from './useStockCountBlind';

/**
 * The outer box is exactly this high and keeps 4 of it as bottom padding, so the pressable card
 * gets 56 and the gap between rows is part of the height.
 */
export const COUNT_ROW_HEIGHT = 60;

/** One size: how many there should be, and how many somebody found. */
export const CountRow = memo(function CountRow(props: {
  line: CountLine;
  counted: Counted | undefined;
  selected: boolean;
  onPress: (line: CountLine) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isBlind = useStockCountBlind();
  const { line, counted, selected } = props;
  const { name } = line;
  const expected = expectedOf(line, counted);
  // Stays undefined until there is a count. The row then shows a muted dash, and the label leaves
  // the figure out.
  const figure = counted && countText(t, line, counted);
  const difference = counted && !isBlind ? differenceOf(t, line, counted, expected) : null;
  const booked = expected
    ? t('stock.bookedTpl', { quantity: fullText(t, line, expected) })
    : t('stock.class.uncounted');
  // A count that has been sent names who made it, and one that has not says it is waiting. An
  // uncounted line yields undefined, which the filter below removes.
  const who = counted && (counted.isSent ? counted.by : t('count.waiting'));
  // Of a first count nothing was expected.
  const note = [!isBlind && (expected || !counted) && booked, who].filter(Boolean).join(' · ');
  // Without a difference this falls through to gold, but the badge that uses it is then not drawn.
  const tone = difference?.isLess ? theme.tonesRose : theme.tonesGold;
  return (
    <View style={styles.place}>
      <Press
        label={[name, note, figure].filter(Boolean).join(', ')}
        selected={selected}
        onPress={() => props.onPress(line)}
        style={({ pressed }) => [
          styles.row,
          { backgroundColor: pressed ? theme.chip : theme.surface, boxShadow: theme.liftShadow },
          { borderColor: selected ? theme.text : theme.surface },
        ]}
      >
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          {note !== '' && (
            <MutedText numberOfLines={1} style={styles.note}>
              {note}
            </MutedText>
          )}
        </View>
        {difference && (
          <View style={[styles.badge, { backgroundColor: tone.bg }]}>
            <Text style={[styles.difference, { color: tone.fg }]}>{signed(difference)}</Text>
          </View>
        )}
        <Text style={[styles.figure, !counted && { color: theme.textMuted }]}>{figure ?? '–'}</Text>
      </Press>
    </View>
  );
});

const styles = StyleSheet.create({
  place: { height: COUNT_ROW_HEIGHT, paddingHorizontal: 8, paddingBottom: 4 },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 16,
    borderWidth: 1.5,
    borderRadius: 16,
  },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 17 },
  badge: { paddingVertical: 3, paddingHorizontal: 8, borderRadius: 9 },
  difference: { fontSize: 13, lineHeight: 17, fontWeight: '700', fontVariant: ['tabular-nums'] },
  figure: { minWidth: 44, fontSize: 17, lineHeight: 24, fontWeight: '700', textAlign: 'right' },
});
