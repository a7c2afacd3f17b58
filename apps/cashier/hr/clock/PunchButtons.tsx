/*
 * Draws the buttons for coming, leaving and breaks, and paints the likelier of the first two in
 * the brand gradient. likelyKind guesses from the outlet's hours and the time, all in minutes of
 * the day; PunchButtons overrules it when nobody is in. The guess changes only the look: each
 * button passes its own kind to onTap.
 */
import type { PunchKind } from '@meradin/wire/hr/attendance';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { onOutletWall } from '../../kit/format/clock';
import { Gradient } from '../../kit/Gradient';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/**
 * Turns a time such as '08:30' into minutes since midnight, here 8 * 60 + 30 = 510.
 */
const minuteOf = (time: string | null | undefined, usual: number) => {
  const [hours, minutes] = (time ?? '').split(':').map(Number);
  return Number.isInteger(hours) ? hours! * 60 + (minutes ?? 0) : usual;
};
const [EIGHT, TEN_AT_NIGHT] = [8 * 60, 22 * 60];
/** People come that long before the doors open. */
const BEFORE = 4 * 60;

/** In the first half of the opening hours more people come than leave. */
export function likelyKind(
  now: Date,
  outlet: Pick<Outlet, 'opens_at' | 'closes_at'> | undefined,
): 'in' | 'out' {
  const opens = minuteOf(outlet?.opens_at, EIGHT);
  const closes = minuteOf(outlet?.closes_at, TEN_AT_NIGHT);
  // Adding a day before the remainder handles closing after midnight: 18:00 to 02:00 is 120 - 1080
  // + 1440 = 480 minutes. Equal times give 0, which counts as a full day.
  const lasts = (closes - opens + 1440) % 1440 || 1440;
  // Counts from four hours before opening. Open from 08:00 to 22:00, the limit is 240 + 420 = 660:
  // 14:59 gives 659 and 'in', 15:00 gives 660 and 'out'. At 03:00 the added day keeps the number
  // positive, 1380, which is 'out'.
  const since = (now.getHours() * 60 + now.getMinutes() - opens + BEFORE + 1440) % 1440;
  return since < BEFORE + lasts / 2 ? 'in' : 'out';
}

/** Blue is what people mostly want at this time. */
export function PunchButtons(props: {
  hasBreaks: boolean;
  /** Who is in can leave. */
  isAnyoneIn: boolean;
  onTap: (kind: PunchKind) => void;
}) {
  const { hasBreaks, onTap } = props;
  const t = useT();
  const theme = useThemeOnly();
  // likelyKind reads the hours with getHours, so the time has to go through onOutletWall first.
  const usual = likelyKind(onOutletWall(clockNow()), useTillOutlet());
  const likely = props.isAnyoneIn ? usual : 'in';
  // Leaving stays at the left and coming at the right whichever is likely, so the buttons don't
  // change places during the day.
  return (
    <View style={styles.buttons}>
      <View style={styles.row}>
        {(['out', 'in'] as const).map((kind) =>
          kind === likely ? (
            <Press key={kind} testID={`clock-${kind}`} onPress={() => onTap(kind)} style={styles.large}>
              <Gradient colors={theme.gradients.brand} style={StyleSheet.absoluteFill} />
              <Text style={[styles.label, { color: theme.gradients.onBrand }]}>{t(`hr.kind.${kind}`)}</Text>
            </Press>
          ) : (
            <Press
              key={kind}
              testID={`clock-${kind}`}
              onPress={() => onTap(kind)}
              style={[
                styles.large,
                styles.other,
                { borderColor: theme.chipBorder, backgroundColor: theme.surface },
              ]}
            >
              <Text style={styles.label}>{t(`hr.kind.${kind}`)}</Text>
            </Press>
          ),
        )}
      </View>
      {hasBreaks && (
        <View style={styles.row}>
          {(['break_start', 'break_end'] as const).map((kind) => (
            <View key={kind} style={styles.half}>
              <GhostButton onPress={() => onTap(kind)}>{t(`hr.kind.${kind}`)}</GhostButton>
            </View>
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { gap: 8, paddingTop: 4 },
  row: { flexDirection: 'row', gap: 8 },
  half: { flex: 1 },
  large: {
    flex: 1,
    height: 76,
    borderRadius: 18,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  other: { borderWidth: 1.5 },
  label: { fontSize: 20, lineHeight: 26, fontWeight: '700' },
});
