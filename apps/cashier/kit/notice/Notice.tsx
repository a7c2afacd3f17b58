import { createContext, type ReactNode, useContext, useLayoutEffect } from 'react';
import { useCalm } from './calm';

export interface NoticePlace {
  isShown: boolean;
  /** Takes a place for as long as there is something to say; answers how to give it back. */
  speak: () => () => void;
}

export const NoticePlaceContext = createContext<NoticePlace | null>(null);

/**
 * A row above the views. It pushes them down, so it waits until nobody taps there; and where there is room for one only,
 * until it is the most urgent.
 */
export function Notice({ children }: { children: ReactNode }) {
  const place = useContext(NoticePlaceContext);
  const speak = place?.speak;
  const isCalm = useCalm();
  useLayoutEffect(() => (isCalm ? speak?.() : undefined), [speak, isCalm]);
  return isCalm && (!place || place.isShown) ? children : null;
}
