/*
 * Shows a handful of figures side by side in one card, or wrapped into rows of two where it is
 * narrow. The strip asks `leadTo` for a handler per figure and hands it to Figure, which draws
 * label, value, comparison and note as a single press.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '../kit/Press';
import { MutedText, SubText, Text } from '../kit/text/Text';
import { useRoom } from '../kit/useRoom';
import { FittedAmount } from '../payment/FittedAmount';
import { Comparison } from '../reports/cards/Comparison';
import { ReportCard } from '../reports/cards/ReportCard';
import { useCardEdge } from './cards/useCardEdge';
import type { StripFigure } from './stripFigures';

interface FigureStripProps {
  figures: readonly StripFigure[];
  isNarrow: boolean;
  /**
   * Called once per figure on each render. An undefined result leaves that figure readable but
   * disabled.
   */
  leadTo: (report: StripFigure['report']) => (() => void) | undefined;
}

/** A few figures that can be read from two steps away, each with a word on what it means. */
export function FigureStrip({ figures, isNarrow, leadTo }: FigureStripProps) {
  // The hook inside the style array runs on every render; an early return put above it would break
  // the order of hooks.
  return (
    <ReportCard style={[styles.strip, useCardEdge(), isNarrow && styles.wraps]}>
      {figures.map((figure) => (
        <Figure key={figure.id} figure={figure} isNarrow={isNarrow} onOpen={leadTo(figure.report)} />
      ))}
    </ReportCard>
  );
}

function Figure(props: { figure: StripFigure; isNarrow: boolean; onOpen: (() => void) | undefined }) {
  // `place` belongs on the View around the value and `room` goes to FittedAmount, so that the
  // amount is sized for that View and not for the whole strip.
  const { room, place } = useRoom(120);
  // The type of `value` picks the way it is drawn: a number is an amount that gets fitted to its
  // room, while a string is shown as it stands, cut to one line and kept from growing with the
  // device's font setting.
  const { id, label, value, note, change } = props.figure;
  return (
    <Press
      testID={`dasbor-${id}`}
      disabled={!props.onOpen}
      onPress={props.onOpen}
      style={[styles.figure, props.isNarrow && styles.half]}
    >
      <SubText numberOfLines={1} style={styles.label}>
        {label}
      </SubText>
      <View {...place} style={styles.value}>
        {typeof value === 'number' ? (
          <FittedAmount amount={value} size={SIZE} lineHeight={LINE} room={room} />
        ) : (
          <Text allowFontScaling={false} numberOfLines={1} style={styles.text}>
            {value}
          </Text>
        )}
      </View>
      <Comparison line={change} />
      <MutedText numberOfLines={2} style={styles.note}>
        {note}
      </MutedText>
    </Press>
  );
}

/**
 * Shared by amounts and plain text, so that both kinds of value sit on one line across the strip.
 * The letter spacing follows from it: 27 * -0.02 is -0.54.
 */
const SIZE = 27;
const LINE = 34;

/**
 * With a basis of 40%, two figures fit in a row and a third would need 120%, so it wraps; growing
 * then fills the rest of the row.
 */
const styles = StyleSheet.create({
  strip: { flexDirection: 'row', gap: 16 },
  wraps: { flexWrap: 'wrap', rowGap: 20 },
  figure: { flex: 1, minWidth: 0 },
  half: { flexGrow: 1, flexShrink: 1, flexBasis: '40%' },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  value: { alignSelf: 'stretch' },
  text: {
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: SIZE,
    lineHeight: LINE,
    letterSpacing: SIZE * -0.02,
  },
  note: { fontSize: 12.5, lineHeight: 17, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
