import { StyleSheet, View } from 'react-native';
import { CountStepper } from '../../../kit/controls/CountStepper';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** How many of something, on one line with its name. */
export function CountRow(props: {
  label: string;
  hint?: string;
  count: number;
  min?: number;
  max: number;
  onChange: (count: number) => void;
}) {
  const theme = useThemeOnly();
  const { label, hint, ...stepper } = props;
  return (
    <View role="group" aria-label={label} style={styles.row}>
      <View style={styles.what}>
        <Text style={styles.label}>{label}</Text>
        {hint && <Text style={[styles.hint, { color: theme.textMuted }]}>{hint}</Text>}
      </View>
      <CountStepper {...stepper} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 56, marginBottom: 8 },
  what: { flex: 1, minWidth: 0 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 18 },
});
