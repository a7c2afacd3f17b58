import { StyleSheet, View } from 'react-native';
import { I } from '../icons/I';
import { ClearSearch } from './ClearSearch';
import { TextField } from './TextField';

/** Narrows the list below it, and takes all the room that is left beside it. */
export function ListSearch(props: {
  value: string;
  onChange: (query: string) => void;
  label: string;
  /** In the place of the label, where there is little room. */
  hint?: string;
  /** Stands on the sheet's white paper, not on the tray. */
  onPaper?: boolean;
}) {
  const { value, onChange, label } = props;
  return (
    <View style={!props.onPaper && styles.fill}>
      <TextField
        purpose="search"
        onTray={!props.onPaper}
        prefixIcon={I.Search}
        value={value}
        onChangeText={onChange}
        placeholder={props.hint ?? label}
        accessibilityLabel={label}
      />
      {value !== '' && <ClearSearch onPress={() => onChange('')} />}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
});
