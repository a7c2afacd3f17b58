/*
 * Maps the status of a card to a colour of the current theme, so it follows a change of theme.
 */
import { useThemeOnly } from '../kit/theme/useTheme';
import type { BoardStatus } from './boardCards';

export function useStatusColour(status: BoardStatus): string {
  const theme = useThemeOnly();
  const colours: Record<BoardStatus, string> = {
    baru: theme.brand,
    proses: theme.tonesGold.border,
    siap: theme.tonesGreen.border,
    tersaji: theme.textMuted,
  };
  return colours[status];
}
