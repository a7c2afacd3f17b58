import Animated, { cubicBezier, useReducedMotion } from 'react-native-reanimated';

export { cubicBezier };

/** A view that plays the keyframes of its style: `animationName`, `animationDuration` and their like. */
export const AnimatedView = Animated.View;

/** Whether the system asked for less motion when the program started. No hook in spite of the toolkit's name. */
export const startedStill = (): boolean => useReducedMotion() === true;
