/*
 * Offers the methods of one tile as chips, with the choice held by the caller. `MethodChoice` is
 * exported so that a panel can take the same props and pass them on.
 */
import { StyleSheet, View } from 'react-native';
import { SelectChip } from '../kit/controls/SelectChip';
import { useThemeOnly } from '../kit/theme/useTheme';

export interface MethodChoice {
  /** The methods of the tile. */
  methods: { method: string; label: string }[];
  /**
   * Compared with the ids in `methods`; a value found in none of them leaves every chip
   * unselected.
   */
  method: string;
  onMethod: (method: string) => void;
  disabled: boolean;
}

/** Chooses among the methods of one tile, when it has several. */
export function MethodChips(props: MethodChoice & { onSheet?: boolean }) {
  const { methods, method, onMethod, disabled } = props;
  const theme = useThemeOnly();
  if (methods.length < 2) return null;
  return (
    <View style={[styles.methods, props.onSheet && styles.onSheet]}>
      {methods.map((each) => (
        <SelectChip
          key={each.method}
          label={each.label}
          selected={each.method === method}
          onPress={() => onMethod(each.method)}
          disabled={disabled}
          style={{ backgroundColor: theme.modalSurface }}
        />
      ))}
    </View>
  );
}

/**
 * `onSheet` is applied second, so it cancels the wrapping and the top margin.
 */
const styles = StyleSheet.create({
  methods: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 20 },
  onSheet: { flexWrap: 'nowrap', marginTop: 0 },
});
