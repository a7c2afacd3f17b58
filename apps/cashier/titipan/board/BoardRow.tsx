/*
 * Draws one order as a card of fixed height with up to two places to press: the card chooses the
 * order, and the act button laid over its right end runs the act. The button is a sibling of the
 * card, not its child, so pressing it doesn't choose as well. Both ask isThere first and do
 * nothing when it says no. Colours come from the row's ground, with the theme's own as fallback.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { BoardRowView } from './boardViews';

/**
 * BoardList adds up its offsets from this, so it must stay the true height. It includes the 8
 * below the card: the card is 64, which centres the act button, 10 + 44 + 10.
 */
export const ROW_HEIGHT = 72;

/** The number first, since that is what stands on the bag. */
export const BoardRow = memo(function BoardRow(props: {
  row: BoardRowView;
  isChosen: boolean;
  onChoose: (id: string) => void;
  /** It hasn't only just come to lie under the finger. */
  isThere: (id: string) => boolean;
}) {
  const theme = useThemeOnly();
  const { row, isChosen, onChoose, isThere } = props;
  const { tonesRose: rose, tonesGold: gold } = theme;
  // Only the light theme gives a quiet row the chip colour; in the dark it looks like any plain
  // one.
  const isQuiet = row.ground === 'quiet' && !theme.dark;
  // Undefined for a quiet row as for one without ground, so both take the fallbacks below.
  const tone = row.ground && { rose, gold, quiet: undefined }[row.ground];
  const sub = tone?.fg ?? theme.textSub;
  // A tone on the time itself wins over the colour that the ground would give it.
  const ink = { rose: rose.fg, gold: gold.fg };
  // The right padding keeps the texts clear of the act button: 92 and the border of 2 make 94,
  // while the narrowest button ends at 10 + 72 = 82. Labels of more than 6 characters get 114. The
  // border is there even when transparent, so choosing a row doesn't shift its content. Amount and
  // note give way to an act; an amount of 0 still shows.
  return (
    <View style={styles.place}>
      <Press
        onPress={() => isThere(row.id) && onChoose(row.id)}
        selected={isChosen}
        testID={`goods-${row.no}`}
        style={[
          styles.row,
          {
            backgroundColor: tone?.bg ?? (isQuiet ? theme.chip : theme.surface),
            borderColor: isChosen ? theme.text : 'transparent',
          },
          row.act && { paddingRight: row.act.label.length > 6 ? 114 : 92 },
          !theme.dark && !tone && !isQuiet && { boxShadow: theme.liftShadow },
        ]}
      >
        <View style={styles.number}>
          <Text numberOfLines={1} style={styles.no}>
            {row.no}
          </Text>
          <Text numberOfLines={1} style={[styles.when, { color: row.whenTone ? ink[row.whenTone] : sub }]}>
            {row.when}
          </Text>
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {row.name}
          </Text>
          <Text numberOfLines={2} style={[styles.detail, { color: row.detailTone ? rose.fg : sub }]}>
            {row.detail}
          </Text>
        </View>
        {!row.act && (row.amount !== undefined || row.note) && (
          <View style={styles.money}>
            {row.amount !== undefined && (
              <Text style={[styles.amount, row.noteTone && { color: gold.fg }]}>{fmtNum(row.amount)}</Text>
            )}
            {row.note && (
              <Text style={[styles.note, { color: row.noteTone ? gold.fg : theme.textSub }]}>{row.note}</Text>
            )}
          </View>
        )}
      </Press>
      {row.act && (
        <Press
          label={`${row.act.label}, ${row.no} ${row.name}`}
          onPress={() => isThere(row.id) && row.act?.run()}
          reach={{ top: 8, bottom: 8, right: 8 }}
          testID={`act-${row.no}`}
          style={[styles.act, { backgroundColor: tone ? theme.surface : theme.chip }]}
        >
          <Text style={styles.actLabel}>{row.act.label}</Text>
        </Press>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  place: { height: ROW_HEIGHT, paddingBottom: 8 },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 16,
    borderWidth: 2,
  },
  number: { minWidth: 80 },
  no: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  when: { fontSize: 12.5, lineHeight: 17, fontWeight: '700' },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  detail: { fontSize: 13, lineHeight: 16, fontWeight: '500' },
  money: { alignItems: 'flex-end' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  note: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  act: {
    position: 'absolute',
    right: 10,
    top: 10,
    height: 44,
    minWidth: 72,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: 14,
  },
  actLabel: { fontSize: 15, lineHeight: 19, fontWeight: '700' },
});
