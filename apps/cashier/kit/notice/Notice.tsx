import { createContext, type ReactNode, useContext, useLayoutEffect } from 'react';

export interface NoticePlace {
  isShown: boolean;
  /** Takes a place for as long as there is something to say; answers how to give it back. */
  speak: () => () => void;
}

export const NoticePlaceContext = createContext<NoticePlace | null>(null);

/** A row above the views. Where there is room for one only, it waits until it is the most urgent. */
export function Notice({ children }: { children: ReactNode }) {
  const place = useContext(NoticePlaceContext);
  const speak = place?.speak;
  useLayoutEffect(() => speak?.(), [speak]);
  return !place || place.isShown ? children : null;
}
