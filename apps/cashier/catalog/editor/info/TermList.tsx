import { StyleSheet, View } from 'react-native';
import { type Rule, RuleRows } from '../../../kit/settings/RuleRows';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** What is agreed with whoever buys an item ahead, one term a line. */
export function TermList<Field extends string>(props: {
  terms: readonly Rule<Field>[];
  values: Record<Field, unknown>;
  onChange: (field: Field, value: boolean | number | string) => void;
}) {
  const theme = useThemeOnly();
  return (
    <View style={[styles.list, { borderColor: theme.chipBorder }]}>
      <RuleRows prefix="ahead.term" rules={props.terms} values={props.values} onChange={props.onChange} />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { borderWidth: 1, borderRadius: 16, overflow: 'hidden', marginBottom: 16 },
});
