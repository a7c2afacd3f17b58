import { createContext, memo, type ReactNode, useContext, useLayoutEffect, useState } from 'react';
import { useCalm } from './calm';

export interface NoticePlace {
  isShown: boolean;
  /** Takes a place for as long as there is something to say; answers how to give it back. */
  speak: () => () => void;
}

export const NoticePlaceContext = createContext<NoticePlace | null>(null);
/** Whether the view below has notices above it. */
export const NoticesHereContext = createContext(true);

/**
 * A row above the views. It pushes them down, so it comes with a new view or waits until nobody taps there; and where
 * there is room for one only, until it is the most urgent.
 */
export function Notice({ children }: { children: ReactNode }) {
  const place = useContext(NoticePlaceContext);
  const isHere = useContext(NoticesHereContext);
  const speak = place?.speak;
  const isCalm = useCalm();
  const [isIn, comeIn] = useState(isCalm);
  if (isCalm && !isIn) comeIn(true);
  const speaks = isIn && isHere;
  useLayoutEffect(() => (speaks ? speak?.() : undefined), [speak, speaks]);
  if (!isHere) return null;
  return <Still moves={isCalm}>{speaks && (!place || place.isShown) ? children : null}</Still>;
}

/** Other words may need another line, and the room above the views grows only when they may move. */
const Still = memo(
  ({ children }: { moves: boolean; children: ReactNode }) => children,
  (_, { moves }) => !moves,
);
