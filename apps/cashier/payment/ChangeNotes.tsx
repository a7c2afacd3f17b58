/*
 * Lists which notes make up an amount of change, once small enough to sit within the change block
 * and once large for after paying. Both take their notes from computeChangeBreakdown, draw one
 * mark and one text per denomination, and switch to tighter styles when the list gets long. The
 * large list also names what is left over.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtNum } from '../kit/format/money';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { computeChangeBreakdown } from './changeBreakdown';
import { NoteMark } from './NoteMark';

/** What to take from the drawer, in small type beside the change. */
export function SmallChangeNotes({ change, color }: { change: number; color: string }) {
  const { notes } = computeChangeBreakdown(change);
  // More than two denominations bring smaller marks, text and gaps. A single note then drops its
  // "1 ×" as well, while two or more of a kind keep their count.
  const isTight = notes.length > 2;
  return (
    <View style={[styles.small, isTight && styles.tight]}>
      {notes.map(({ denom, count }) => (
        <View key={denom} style={[styles.smallNote, isTight && styles.tightNote]}>
          <NoteMark denom={denom} height={isTight ? 10 : 14} />
          <Text style={[styles.smallText, isTight && styles.tightText, { color }]}>
            {isTight && count === 1 ? fmtNum(denom) : `${count} × ${fmtNum(denom)}`}
          </Text>
        </View>
      ))}
    </View>
  );
}

/** The same after paying, readable from two steps away. */
export function BigChangeNotes(props: { change: number; isPhone: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  // A remainder above zero gets a text of its own after the notes; at zero it is left out.
  const { notes, remainder } = computeChangeBreakdown(props.change);
  // A phone is tight with any number of notes; elsewhere it takes five denominations.
  const isTight = props.isPhone || notes.length > 4;
  return (
    <View
      role="list"
      aria-label={t('paysheet.success.changeNotes')}
      style={[styles.big, isTight && styles.bigTight]}
    >
      {notes.map(({ denom, count }) => (
        <View
          key={denom}
          role="listitem"
          style={[styles.bigNote, isTight && styles.bigNoteTight, { backgroundColor: theme.modalSurface }]}
        >
          <NoteMark denom={denom} height={isTight ? 18 : 28} />
          <Text style={[styles.bigText, isTight && styles.bigTextTight]}>
            {t('paysheet.success.changeNoteTpl', { count, denom: fmtNum(denom) })}
          </Text>
        </View>
      ))}
      {remainder > 0 && (
        <Text style={[styles.remainder, { color: theme.tonesGreen.fg }]}>
          {t('paysheet.success.changeRemainderTpl', { amount: fmtNum(remainder) })}
        </Text>
      )}
    </View>
  );
}

/**
 * The tight styles come after the base ones in each array and override just what they name: tight
 * narrows the column gap from 14 to 10 and adds a row gap, while direction and wrapping stay as in
 * small.
 */
const styles = StyleSheet.create({
  small: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 14 },
  tight: { columnGap: 10, rowGap: 1 },
  smallNote: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  tightNote: { gap: 5 },
  smallText: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  tightText: { fontSize: 13, lineHeight: 17 },
  big: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
  bigTight: { gap: 8 },
  bigNote: {
    height: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingLeft: 16,
    paddingRight: 22,
    borderRadius: 16,
  },
  bigNoteTight: { height: 44, gap: 9, paddingLeft: 12, paddingRight: 14, borderRadius: 14 },
  bigText: { fontSize: 20, lineHeight: 26, fontWeight: '700' },
  bigTextTight: { fontSize: 16, lineHeight: 20 },
  remainder: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
