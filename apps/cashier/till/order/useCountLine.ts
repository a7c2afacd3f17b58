import { stepLine } from '../../cart/addItem';
import type { CartLine } from '../../order/cartLine';
import { useRemoveWithUndo } from './useRemoveWithUndo';

/** So many of a draft, as somebody taps or types it. With none left it goes, and can be brought back. */
export function useCountLine(): (line: CartLine, qty: number) => void {
  const remove = useRemoveWithUndo();
  return (line, qty) => (qty > 0 ? stepLine(line, qty - line.qty) : remove(line));
}
