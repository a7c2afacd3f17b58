import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useThemeOnly } from '../theme/useTheme';
import { AmountText } from './AmountText';
import { PasteSpot } from './PasteSpot';
import { useIsPadTight } from './padRoom';

/** The number that a pad types, in its frame. */
export function PadFigure(props: {
  children: string;
  /** Marked like chosen text: the next key replaces it. */
  offered: boolean;
  /** The last key would have passed a limit, and isn't in it. */
  refused?: boolean;
  /** The keys type elsewhere for now. */
  idle?: boolean;
  /** Stands at the right. */
  trailing?: ReactNode;
}) {
  const theme = useThemeOnly();
  const offered = props.offered && !props.idle;
  const isTight = useIsPadTight();
  return (
    <View
      style={[
        styles.readout,
        isTight && styles.low,
        {
          borderColor: props.refused
            ? theme.tonesRose.fg
            : props.idle
              ? theme.chipBorder
              : theme.activeAccent,
        },
      ]}
    >
      <View style={styles.figure} aria-live="polite">
        <AmountText
          size={isTight ? 28 : 36}
          style={[styles.text, offered && { backgroundColor: theme.brandTint }]}
        >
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
  low: { minHeight: 48, paddingVertical: 2, borderRadius: 14 },
  figure: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, borderRadius: 8 },
  caret: { width: 2, height: 34, borderRadius: 1 },
});
