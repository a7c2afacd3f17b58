/*
 * Lays answers out in rows of a fixed number of columns and reports the id of the one that is
 * tapped. It keeps no state: the caller says which answer is marked and turns the id back into
 * whatever it stands for.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '../../../kit/Press';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** Answers of the same size, a tap each. */
export function AnswerGrid(props: {
  answers: readonly { id: string; label: string }[];
  columns: number;
  chosen: string | undefined;
  onPick: (id: string) => void;
  disabled: boolean;
}) {
  const theme = useThemeOnly();
  const { answers, columns, chosen, disabled } = props;
  // Seven answers in three columns make ceil(7 / 3) = 3 rows, of 3, 3 and 1. No answers make no
  // rows, so each row has a first answer to take its key from. The number of columns has to be at
  // least 1.
  const rows = Array.from({ length: Math.ceil(answers.length / columns) }, (_, at) =>
    answers.slice(at * columns, (at + 1) * columns),
  );
  return (
    <View style={styles.grid}>
      {rows.map((row) => (
        <View key={row[0]!.id} style={styles.row}>
          {row.map(({ id, label }) => (
            <Press
              key={id}
              label={label}
              selected={id === chosen}
              disabled={disabled}
              onPress={() => props.onPick(id)}
              style={[
                styles.answer,
                { backgroundColor: theme.surface, borderColor: theme.chipBorder },
                id === chosen && { backgroundColor: theme.chip, borderColor: theme.text },
              ]}
            >
              <Text numberOfLines={2} style={styles.label}>
                {label}
              </Text>
            </Press>
          ))}
          {/* So that the last ones are as wide as the others. */}
          {answers.slice(0, columns - row.length).map(({ id }) => (
            <View key={`gap ${id}`} style={styles.gap} />
          ))}
        </View>
      ))}
    </View>
  );
}

/**
 * The 9.5 of a gap is the 8 of padding and the 1.5 of border that an answer has on each side. Both
 * also flex alike, so a change to one has to be made to the other, or the columns no longer line
 * up.
 */
const styles = StyleSheet.create({
  grid: { gap: 8 },
  row: { flexDirection: 'row', gap: 8 },
  answer: {
    flex: 1,
    minHeight: 52,
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: 6,
    paddingHorizontal: 8,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  label: { fontSize: 15, lineHeight: 19, fontWeight: '600', textAlign: 'center' },
  gap: { flex: 1, paddingHorizontal: 9.5 },
});
