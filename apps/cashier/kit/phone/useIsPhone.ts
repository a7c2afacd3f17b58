import { useSyncExternalStore } from 'react';
import { Dimensions } from 'react-native';
import { isPhoneNow } from '../../platform/isPhoneNow';

function subscribe(listener: () => void): () => void {
  const events = Dimensions.addEventListener('change', listener);
  return () => events.remove();
}

/** Draws its component anew when the window crosses the line between phone and tablet. */
export const useIsPhone = (): boolean => useSyncExternalStore(subscribe, isPhoneNow);
