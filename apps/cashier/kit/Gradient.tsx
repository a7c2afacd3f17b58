import { LinearGradient } from 'expo-linear-gradient';
import { memo, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

const DIRECTIONS = {
  down: { start: { x: 0, y: 0 }, end: { x: 0, y: 1 } },
  diagonal: { start: { x: 0, y: 0 }, end: { x: 1, y: 1 } },
  steep: { start: { x: 0.15, y: 0 }, end: { x: 0.85, y: 1 } },
  right: { start: { x: 0, y: 0 }, end: { x: 1, y: 0 } },
} as const;

export const Gradient = memo(function Gradient(props: {
  colors: readonly string[];
  direction?: keyof typeof DIRECTIONS;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}) {
  const { start, end } = DIRECTIONS[props.direction ?? 'down'];
  const [first = 'transparent', second = first, ...more] = props.colors;
  return (
    <LinearGradient colors={[first, second, ...more]} start={start} end={end} style={props.style}>
      {props.children}
    </LinearGradient>
  );
});
