import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { NoteRow } from '../NoteRow';
import type { PriorShiftLine } from './priorShift';
import { ShiftFacts } from './ShiftFacts';

/** How the last shift ended: what the person who counts the drawer now wants to know. */
export function PriorShiftRecap({
  prior,
  onCount,
  isTight = false,
}: {
  prior: PriorShiftLine;
  onCount?: (() => void) | undefined;
  /** There is room for a single row. */
  isTight?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const tones = {
    ok: theme.tonesGreen,
    over: theme.tonesGold,
    short: theme.tonesRose,
    uncounted: theme.tonesSteel,
  };
  const tone = tones[prior.chip.tone];
  return (
    <View>
      <ShiftFacts
        icon={I.History}
        summary={prior.summary}
        details={prior.details}
        label={`${prior.summary}. ${prior.chip.label}`}
        isFirst={isTight}
      >
        {isTight && onCount ? (
          <GhostButton testID="count-last" onPress={onCount} style={styles.inRow}>
            {t('openShift.countLastShort')}
          </GhostButton>
        ) : (
          <View style={[styles.chip, { backgroundColor: tone.bg }]}>
            <Text numberOfLines={1} style={[styles.chipText, { color: tone.fg }]}>
              {prior.chip.label}
            </Text>
          </View>
        )}
      </ShiftFacts>
      {onCount && !isTight && (
        <GhostButton testID="count-last" onPress={onCount} style={styles.notice}>
          {t('openShift.countLast')}
        </GhostButton>
      )}
      {prior.notice && (
        <View style={styles.notice}>
          <NoteRow tone={theme.tonesGold} icon={I.Info} text={prior.notice} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  chip: { height: 26, paddingHorizontal: 10, borderRadius: 13, justifyContent: 'center' },
  chipText: { fontSize: 12.5, lineHeight: 16, fontWeight: '700' },
  notice: { marginTop: 12 },
  inRow: { paddingHorizontal: 10 },
});
