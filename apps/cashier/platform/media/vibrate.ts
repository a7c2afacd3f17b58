import { Vibration } from 'react-native';

/** Milliseconds of waiting and vibrating in turn, waiting first. */
export const vibrate = (pattern: readonly number[]) => Vibration.vibrate([...pattern]);
