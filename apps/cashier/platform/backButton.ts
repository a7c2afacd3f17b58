import { BackHandler } from 'react-native';

/**
 * The system's back button while no modal window is open; a modal window gets it itself. The listener that came
 * last is asked first and answers true to keep the press. Returns the function that ends the subscription.
 */
export function onBackButton(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => subscription.remove();
}

/** Null where the system leaves by itself. */
export const leaveApp: (() => void) | null = () => BackHandler.exitApp();
