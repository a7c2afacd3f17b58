import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

const STEPS = [-30, -5, 5, 30];

/** A time of day that somebody remembers roughly. */
export function TimeStepper(props: { label: string; time: string; onStep: (minutes: number) => void }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={styles.part}>
      <View style={styles.head}>
        <Text style={[styles.label, { color: theme.textSub }]}>{props.label}</Text>
        <Text style={styles.time}>{props.time}</Text>
      </View>
      <View style={styles.row}>
        {STEPS.map((minutes) => (
          <Press
            key={minutes}
            label={`${props.label}: ${t(
              minutes < 0 ? 'rental.do.correct.earlierTpl' : 'rental.do.correct.laterTpl',
              { n: Math.abs(minutes) },
            )}`}
            onPress={() => props.onStep(minutes)}
            style={[styles.step, { borderColor: theme.chipBorder }]}
          >
            <Text style={styles.stepText}>{minutes < 0 ? `−${-minutes}` : `+${minutes}`}</Text>
          </Press>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8 },
  head: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  time: { fontSize: 32, lineHeight: 38, fontWeight: '700', fontVariant: ['tabular-nums'] },
  row: { flexDirection: 'row', gap: 8 },
  step: {
    flex: 1,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    borderWidth: 1.5,
  },
  stepText: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
