/*
 * Draws one line in a list of prices: what it is for, the amount, any further actions passed as
 * children, and a button to remove it. It holds no state and asks nothing before removing; the
 * sheet that lists the prices does the writing.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '../../../../kit/controls/IconButton';
import { I } from '../../../../kit/icons/I';
import { SubText, Text } from '../../../../kit/text/Text';
import { useThemeOnly } from '../../../../kit/theme/useTheme';

/** A price that stands, with what it is for. */
export function PriceRow(props: {
  label: string;
  /**
   * Empty for nothing to say, which leaves the line out.
   */
  note: string;
  price: string;
  /**
   * Has to tell which price is meant, since the button shows only a cross.
   */
  removeLabel: string;
  /**
   * Left out while a write is running: the button is then disabled but keeps its place.
   */
  onRemove?: () => void;
  children?: ReactNode;
}) {
  const theme = useThemeOnly();
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }]}>
      <View style={styles.texts}>
        <Text style={styles.label}>{props.label}</Text>
        {props.note !== '' && <SubText style={styles.note}>{props.note}</SubText>}
      </View>
      <Text style={styles.price}>{props.price}</Text>
      {props.children}
      <IconButton
        icon={I.X}
        size={18}
        label={props.removeLabel}
        disabled={!props.onRemove}
        onPress={props.onRemove}
        style={styles.remove}
      />
    </View>
  );
}

/**
 * Digits of equal width let the amounts be compared from row to row.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderBottomWidth: 1,
    marginBottom: 12,
  },
  texts: { flex: 1, paddingVertical: 8 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 18 },
  price: { fontSize: 16, lineHeight: 21, fontWeight: '700', fontVariant: ['tabular-nums'] },
  remove: { marginRight: -10 },
});
