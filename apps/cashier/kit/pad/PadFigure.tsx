import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useThemeOnly } from '../theme/useTheme';
import { AmountText } from './AmountText';
import { PasteSpot } from './PasteSpot';

/** The number that a pad types, in its frame. */
export function PadFigure(props: {
  children: string;
  /** Marked like chosen text: the next key replaces it. */
  offered: boolean;
  /** The keys type elsewhere for now. */
  idle?: boolean;
  /** Stands at the right. */
  trailing?: ReactNode;
}) {
  const theme = useThemeOnly();
  const offered = props.offered && !props.idle;
  return (
    <View style={[styles.readout, { borderColor: props.idle ? theme.chipBorder : theme.activeAccent }]}>
      <View style={styles.figure} aria-live="polite">
        <AmountText size={36} style={[styles.text, offered && { backgroundColor: theme.brandTint }]}>
          {props.children}
        </AmountText>
        {!props.offered && !props.idle && (
          <View style={[styles.caret, { backgroundColor: theme.activeAccent }]} />
        )}
        {!props.idle && <PasteSpot />}
      </View>
      {props.trailing}
    </View>
  );
}

const styles = StyleSheet.create({
  readout: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 8,
    paddingLeft: 18,
    paddingRight: 12,
    borderWidth: 2,
    borderRadius: 18,
  },
  figure: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, borderRadius: 8 },
  caret: { width: 2, height: 34, borderRadius: 1 },
});
