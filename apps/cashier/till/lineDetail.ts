import { fmtNum } from '../kit/format/money';
import type { CartLine } from '../order/cartLine';

/** What is special about the line: its options with what they cost, then what the guest asked for. */
export function lineDetail({ modifiers = [], optionsPerUnit = 0, note = '' }: CartLine): string {
  const cost = optionsPerUnit > 0 ? ` +${fmtNum(optionsPerUnit)}` : '';
  return [modifiers.join(', ') + cost, note.trim()].filter((part) => part.trim()).join(' · ');
}
