import { useEffect, useRef } from 'react';
import { lifecycle } from '../../platform/lifecycle';

/** Runs the action each time people come back to the application. */
export function useOnAppResume(action: () => void, enabled: boolean): void {
  const latest = useRef(action);
  latest.current = action;
  useEffect(() => {
    if (!enabled) return;
    let away = !lifecycle.isForeground();
    const endBackground = lifecycle.onBackground(() => {
      away = true;
    });
    const endForeground = lifecycle.onForeground(() => {
      if (!away) return;
      away = false;
      latest.current();
    });
    return () => {
      endBackground();
      endForeground();
    };
  }, [enabled]);
}
