import type { ReactElement } from 'react';
import type { CartLine } from '../../order/cartLine';

export interface LineListProps {
  lines: readonly CartLine[];
  /** Stands there when there are none. */
  empty: ReactElement;
}
