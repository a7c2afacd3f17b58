import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';

/** A choice that isn't among the others yet: opens a field for its name. */
export function NewChoice(props: {
  /** On the button that opens the field, and the field's own name. */
  label: string;
  limit: (text: string) => string;
  busy?: boolean;
  /** What was typed before, and whom to tell of each change. */
  initial?: string;
  onType?: (name: string) => void;
  /** Answers whether the name was taken, so that a failed one isn't typed again. */
  onAdd: (name: string) => Promise<boolean> | boolean;
  /** Below the field, once it is open. */
  children?: ReactNode;
}) {
  const t = useT();
  const [typed, setTyped] = useState<string | null>(props.initial || null);
  if (typed === null) {
    return (
      <GhostButton icon={I.Plus} onPress={() => setTyped('')}>
        {props.label}
      </GhostButton>
    );
  }
  const name = typed.trim();
  const type = (text: string) => {
    const kept = props.limit(text);
    setTyped(kept);
    props.onType?.(kept);
  };
  const add = async () => {
    if (name && (await props.onAdd(name))) setTyped(null);
  };
  return (
    <>
      <View style={styles.line}>
        <View style={styles.field}>
          <TextField
            autoFocus
            purpose="itemName"
            value={typed}
            onChangeText={type}
            onSubmitEditing={() => void add()}
            placeholder={props.label}
            accessibilityLabel={props.label}
          />
        </View>
        <GhostButton disabled={props.busy} onPress={() => (name ? void add() : setTyped(null))}>
          {t(name ? 'catalogItemEditor.field.add' : 'common.cancel')}
        </GhostButton>
      </View>
      {props.children}
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: 8, flexBasis: '100%' },
  field: { flex: 1 },
});
