/*
 * Fills a panel with the amount due in large, a line of text above it and whatever the caller
 * passes below. The size of the figures depends on how the device is held, which the card asks for
 * itself.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIsSideways } from '../kit/phone/useIsSideways';
import { SubText } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { FittedAmount } from './FittedAmount';

/** The whole amount in large, in the place of a pad, for payments that nobody types. */
export function DueCard(props: { ask: string; due: number; panelWidth: number; children: ReactNode }) {
  const theme = useThemeOnly();
  const isSideways = useIsSideways();
  return (
    <View style={[styles.card, { backgroundColor: theme.chip }]}>
      <SubText style={styles.ask}>{props.ask}</SubText>
      <FittedAmount
        amount={props.due}
        size={isSideways ? 64 : 84}
        lineHeight={isSideways ? 76 : 96}
        room={props.panelWidth - 2 * MARGIN}
        symbolColor={theme.textMuted}
        symbolScale={0.42}
      />
      {props.children}
    </View>
  );
}

/**
 * Used for the side padding and, doubled, for the room of the amount, so the two stay in step: a
 * panel of 500 leaves 436. It must stand above the styles, which read it as the module loads.
 */
const MARGIN = 32;
const styles = StyleSheet.create({
  card: {
    flexGrow: 1,
    justifyContent: 'center',
    paddingHorizontal: MARGIN,
    paddingVertical: 24,
    borderRadius: 22,
  },
  ask: { fontSize: 18, lineHeight: 24, fontWeight: '600', marginBottom: 4 },
});
