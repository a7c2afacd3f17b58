import { addAmounts } from '@meradin/domain/money/amounts';
import type { ShiftMoney } from './shiftMoney.ts';
import type { ShiftSection } from './shiftSection.ts';

/** Cash that was brought to the safe is neither spent nor in the drawer. */
export function toSafe({ movements }: ShiftMoney): ShiftSection {
  const moved = addAmounts(movements.filter(({ type }) => type === 'drop').map(({ amount }) => amount));
  return moved > 0 ? { cash: { toSafe: -moved } } : {};
}
