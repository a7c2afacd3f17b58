/*
 * Draws the brand mark from plain views: a gradient tile with a bag, and a dot over its upper
 * right corner. Tile, bag and dot scale with `size`, while the dot's ring and offset stay fixed.
 */
import { StyleSheet, View } from 'react-native';
import { Gradient } from '../../kit/Gradient';
import { I } from '../../kit/icons/I';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Meradin's sign on the screens before the till. */
export function BrandMark({ size = 56 }: { size?: number }) {
  const theme = useThemeOnly();
  // At the default size of 56 the dot measures 11.2, and 15.2 with its ring of 2 on each side.
  const dot = size * 0.2;
  return (
    <View role="img" aria-label="Meradin" style={{ width: size, height: size }}>
      <Gradient
        colors={theme.gradients.brand}
        direction="diagonal"
        style={[styles.tile, { borderRadius: size * 0.32 }]}
      >
        <I.Bag size={size / 2} color={theme.gradients.onBrand} />
      </Gradient>
      <View
        style={[
          styles.dot,
          // The ring lies outside the dot.
          { width: dot + 4, height: dot + 4, borderRadius: dot, borderColor: theme.surface },
        ]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  dot: { position: 'absolute', right: -3, top: -3, borderWidth: 2, backgroundColor: '#60A5FA' },
});
