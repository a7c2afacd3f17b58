import { StyleSheet, View } from 'react-native';
import { type Rule, RuleRows } from '../../../kit/settings/RuleRows';

/** What is agreed with whoever buys an item ahead, one term a line. */
export function TermList<Field extends string>(props: {
  terms: readonly Rule<Field>[];
  values: Record<Field, unknown>;
  onChange: (field: Field, value: boolean | number | string) => void;
}) {
  return (
    <View style={styles.list}>
      <RuleRows
        inForm
        prefix="ahead.term"
        rules={props.terms}
        values={props.values}
        onChange={props.onChange}
      />
    </View>
  );
}

const styles = StyleSheet.create({ list: { marginBottom: 16 } });
