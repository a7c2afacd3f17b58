import type { BlockState } from '@meradin/domain/booking/day/board';
import type { CashierTheme } from '../../kit/theme/cashierTheme';

export interface BlockLook {
  bg: string;
  title: string;
  text: string;
  /** White paper lies on the tray; what is over lies in it. */
  isRaised: boolean;
}

/** Colour only where somebody must act, always with its word. */
export function blockLook(state: BlockState, theme: CashierTheme): BlockLook {
  switch (state) {
    case 'late':
    case 'conflicted':
    case 'failed':
      return { bg: theme.tonesRose.bg, title: theme.text, text: theme.tonesRose.fg, isRaised: false };
    case 'pending_dp':
      return { bg: theme.tonesGold.bg, title: theme.text, text: theme.tonesGold.fg, isRaised: false };
    case 'done':
    case 'no_show':
      return restLook(theme);
    default:
      return { bg: theme.surface, title: theme.text, text: theme.textMuted, isRaised: true };
  }
}

export const restLook = (theme: CashierTheme): BlockLook => ({
  bg: theme.schedule.rest,
  title: theme.textMuted,
  text: theme.textMuted,
  isRaised: false,
});
