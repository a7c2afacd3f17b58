import { useEffect } from 'react';
import { createStore } from '../../platform/createStore';

/** Whether the bar at the top ends with what nobody needs within the next seconds, such as who works here. */
export const isStatusAtEnd = createStore(false, 'device');

/** For a frame whose bar begins with filters and buttons: toasts then stand at its end. */
export function useToastsAtEnd(): void {
  useEffect(() => {
    isStatusAtEnd.set(true);
    return () => isStatusAtEnd.set(false);
  }, []);
}
