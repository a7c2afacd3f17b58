import type { CashierTheme } from '../theme/cashierTheme';

export type Ink = 'text' | 'textSub' | 'textMuted';

/** A run inside another text goes on in its colour, unless it has an ink of its own. */
export const colourOf = (ink: Ink, theme: CashierTheme, nested: boolean): string | undefined =>
  nested && ink === 'text' ? undefined : theme[ink];
