/*
 * Lays a border over the screen that pulses three times whenever arrivedAt changes after mounting.
 * It lets touches through to the board beneath.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { yoyoLoop } from '../../kit/motion/keyframes';
import { useLoop } from '../../kit/motion/useLoop';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import { AnimatedView } from '../../platform/animated';

const PULSES = 3;
const flash = { ...yoyoLoop((opacity) => ({ opacity }), 0, 1, 300, 'quad'), animationIterationCount: PULSES };

/** Cooks look at their pans: the screen's edge flashes when something new has come since it was drawn. */
export function KitchenEdgeFlash({ arrivedAt }: { arrivedAt: number }) {
  const { ring } = useKitchenTokens().arrival;
  // State keeps the first value, so orders already there on mounting cause no flash. Later values
  // serve as the view's key, which mounts it anew and restarts the pulses.
  const [before] = useState(arrivedAt);
  const pulse = useLoop(flash, { opacity: 0 }, 'os');
  if (arrivedAt === before) return null;
  return (
    <AnimatedView
      key={arrivedAt}
      pointerEvents="none"
      style={[StyleSheet.absoluteFill, styles.edge, { borderColor: ring }, pulse]}
    />
  );
}

const styles = StyleSheet.create({ edge: { borderWidth: 8, opacity: 0 } });
