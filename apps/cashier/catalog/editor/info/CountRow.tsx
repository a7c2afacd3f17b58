/*
 * Lays out a label, an optional hint and a CountStepper in one row, and leaves the count itself to
 * the caller.
 */
import { StyleSheet, View } from 'react-native';
import { CountStepper } from '../../../kit/controls/CountStepper';
import { MutedText, Text } from '../../../kit/text/Text';

/** How many of something, on one line with its name. */
export function CountRow(props: {
  label: string;
  hint?: string;
  count: number;
  min?: number;
  max: number;
  onChange: (count: number) => void;
}) {
  // What remains after label and hint is exactly what the stepper takes: count, min, max and
  // onChange. A prop added to this component reaches the stepper too, unless it is taken out here.
  const { label, hint, ...stepper } = props;
  return (
    <View role="group" aria-label={label} style={styles.row}>
      <View style={styles.what}>
        <Text style={styles.label}>{label}</Text>
        {hint && <MutedText style={styles.hint}>{hint}</MutedText>}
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
