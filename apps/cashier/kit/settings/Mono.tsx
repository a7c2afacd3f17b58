/*
 * Sets text with tabular figures, so digits line up from row to row; without `color` it takes the
 * theme's secondary text colour.
 */
import type { ReactNode } from 'react';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** Figures of equal width, for columns. */
export function Mono({ children, color, size = 13 }: { children: ReactNode; color?: string; size?: number }) {
  const { textSub } = useThemeOnly();
  return (
    <Text style={{ fontSize: size, fontVariant: ['tabular-nums'], color: color ?? textSub }}>{children}</Text>
  );
}
