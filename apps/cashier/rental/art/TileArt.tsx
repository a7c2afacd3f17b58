/*
 * Draws a faint picture in the lower right corner of a tile, over an optional glow in the
 * picture's ground colour. It fills its parent, lets touches through and is hidden from screen
 * readers.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg from 'react-native-svg';
import { Gradient } from '../../kit/Gradient';
import type { RentalArtKey } from './artKeys';
import { GROUNDS, PICTURES } from './pictures';

/** What is rented, large behind what a tile says. Its colour glows only where the tile has none of its own. */
export const TileArt = memo((props: { artKey: RentalArtKey; isDark: boolean; glows: boolean }) => {
  const { artKey, isDark, glows } = props;
  // Has to be a six-digit hex colour, as the glow appends two digits of opacity: 50 is 80 of 255,
  // about 31%, and 14 is 20 of 255, about 8%.
  const ground = GROUNDS[artKey];
  return (
    <View aria-hidden renderToHardwareTextureAndroid style={styles.layer}>
      {glows && (
        <Gradient
          colors={[`${ground}00`, `${ground}00`, `${ground}${isDark ? '50' : '14'}`]}
          direction="diagonal"
          style={styles.glow}
        />
      )}
      <View style={[styles.picture, { opacity: isDark ? 0.24 : 0.09 }]}>
        <Svg width={SIZE} height={SIZE} viewBox="0 0 44 44">
          {PICTURES[artKey]}
        </Svg>
      </View>
    </View>
  );
});

/**
 * Hanging out by 22, the picture shows 86 of its 108 each way.
 */
const SIZE = 108;

const styles = StyleSheet.create({
  layer: { position: 'absolute', inset: 0, overflow: 'hidden', borderRadius: 14, pointerEvents: 'none' },
  glow: { position: 'absolute', inset: 0 },
  picture: { position: 'absolute', right: -22, bottom: -22 },
});
