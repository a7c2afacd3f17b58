import { StyleSheet, View } from 'react-native';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { NoteRow } from './NoteRow';
import type { PriorShiftLine } from './priorShift';

/** How the last shift ended: what the person who counts the drawer now wants to know. */
export function PriorShiftRecap({ prior }: { prior: PriorShiftLine }) {
  const theme = useThemeOnly();
  const tones = {
    ok: theme.tonesGreen,
    over: theme.tonesGold,
    short: theme.tonesRose,
    uncounted: theme.tonesSteel,
  };
  const tone = tones[prior.chip.tone];
  const rule = { borderColor: theme.surfaceBorder };
  return (
    <View>
      <View aria-label={`${prior.summary}. ${prior.chip.label}`} style={[styles.row, rule]}>
        <I.History size={20} color={theme.textMuted} />
        <View style={styles.texts}>
          <Text numberOfLines={2} style={styles.summary}>
            {prior.summary}
          </Text>
          {prior.details.length > 0 && (
            <Text style={[styles.details, { color: theme.textMuted }]}>{prior.details.join(' · ')}</Text>
          )}
        </View>
        <View style={[styles.chip, { backgroundColor: tone.bg }]}>
          <Text numberOfLines={1} style={[styles.chipText, { color: tone.fg }]}>
            {prior.chip.label}
          </Text>
        </View>
      </View>
      {prior.notice && (
        <View style={styles.notice}>
          <NoteRow tone={theme.tonesGold} icon={I.Info} text={prior.notice} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 80,
    marginTop: 20,
    paddingVertical: 12,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  texts: { flex: 1, minWidth: 0 },
  summary: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  details: { fontSize: 12.5, lineHeight: 17 },
  chip: { height: 26, paddingHorizontal: 10, borderRadius: 13, justifyContent: 'center' },
  chipText: { fontSize: 12.5, lineHeight: 16, fontWeight: '700' },
  notice: { marginTop: 12 },
});
