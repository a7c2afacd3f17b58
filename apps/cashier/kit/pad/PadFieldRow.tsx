/*
 * Shows one field of a pad sheet as a pressable row: label and note beside the number, or the
 * number alone. The caller keeps the text and says which row is active. What `fieldDisplay` makes
 * of the text, or else a hint, goes both into the row and into its spoken label, so the two agree.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { themedStyles } from '../theme/phoneTheme';
import { AmountText } from './AmountText';
import { fieldDisplay } from './fieldDisplay';
import type { PadSheetField } from './padLeftKey';

/**
 * The idle border has the colour of the fill. It is there but unseen, so a row that becomes active
 * changes colours without moving its content.
 */
const getStyles = themedStyles((pt) =>
  StyleSheet.create({
    row: { borderColor: pt.sunken, backgroundColor: pt.sunken },
    active: { borderColor: pt.acA, backgroundColor: pt.acSoft },
    label: { color: pt.ink },
    note: { color: pt.ink40 },
    value: { color: pt.ink },
    hint: { color: pt.ink40 },
  }),
);

/** One number of a pad sheet; a press lets the pad type into it. */
export function PadFieldRow(props: {
  field: PadSheetField;
  text: string;
  active: boolean;
  /** The number alone, where the sheet's title says what it is. */
  bare: boolean;
  onPress: () => void;
}) {
  const { field, active } = props;
  const themed = getStyles();
  const shown = fieldDisplay(props.text, field);
  // Only a missing entry passes on to the next: first the placeholder, then the empty readout,
  // then a dash. It shows whenever the formatted text is empty, in a paler ink.
  const hint = field.placeholder ?? field.emptyReadout ?? '—';
  return (
    <Press
      label={`${field.label}, ${shown || hint}`}
      selected={active}
      onPress={props.onPress}
      onReach={props.onPress}
      style={[styles.row, themed.row, active && themed.active]}
    >
      {props.bare ? (
        <AmountText size={32} style={shown ? themed.value : themed.hint}>
          {shown || hint}
        </AmountText>
      ) : (
        <>
          <View style={styles.labels}>
            <Text style={[styles.label, themed.label]}>{field.label}</Text>
            {field.note ? <Text style={[styles.note, themed.note]}>{field.note}</Text> : null}
          </View>
          <Text
            numberOfLines={1}
            adjustsFontSizeToFit
            style={[styles.value, shown ? themed.value : themed.hint]}
          >
            {shown || hint}
          </Text>
        </>
      )}
    </Press>
  );
}

/**
 * The labels keep a width of at least 96, so a long number gives way: it may shrink, and its type
 * gets smaller to stay on one line.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderWidth: 2,
    borderRadius: 16,
  },
  labels: { flex: 1, minWidth: 96 },
  label: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  note: { fontSize: 12.5, lineHeight: 16 },
  value: { flexShrink: 1, fontSize: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
