/*
 * A pressable tile with a label, one large figure and a comparison below it. The View around the
 * figure measures its own width, and that width comes back as the room FittedAmount has to fit the
 * figure into.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { FittedAmount } from '../payment/FittedAmount';
import { Comparison, type ComparisonLine } from '../reports/cards/Comparison';

interface FigureTileProps {
  testID: string;
  label: string;
  value: number;
  /**
   * Only mutes the colour of the currency symbol; the figure is drawn by FittedAmount with or
   * without it.
   */
  isMoney?: boolean;
  beside: ComparisonLine | null;
  onOpen: (() => void) | undefined;
}

/** One figure that can be read from two steps away. */
export function FigureTile({ testID, label, value, isMoney, beside, onOpen }: FigureTileProps) {
  const theme = useThemeOnly();
  // Zero until the first layout, and 120 is used in its place, so the figure can be drawn before
  // its width is known. Widths are rounded down: 151.7 gives 151, never more than there is.
  const [room, setRoom] = useState(0);
  return (
    <Press
      testID={testID}
      disabled={!onOpen}
      onPress={onOpen}
      style={[styles.tile, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
    >
      <Text style={[styles.label, { color: theme.textSub }]}>{label}</Text>
      <View
        style={styles.value}
        onLayout={({ nativeEvent }) => setRoom(Math.floor(nativeEvent.layout.width))}
      >
        <FittedAmount
          amount={value}
          size={30}
          lineHeight={40}
          room={room || 120}
          {...(isMoney && { symbolColor: theme.textMuted })}
        />
      </View>
      <Comparison line={beside} />
    </Press>
  );
}

/**
 * Two tiles of 40% share a row and grow to fill it; a third would not fit beside them.
 */
const styles = StyleSheet.create({
  tile: {
    flexBasis: '40%',
    flexGrow: 1,
    minWidth: 0,
    padding: 16,
    borderRadius: 18,
    justifyContent: 'center',
  },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  value: { alignSelf: 'stretch' },
});
