import { fmtNum } from '../kit/format/money';
import type { CartLine } from '../order/cartLine';

/** What is special about the line: its options with what they cost, then what the guest asked for. */
export function lineDetail(line: CartLine): string {
  const { modifierIds = [], modifierQuantities = {}, optionsPerUnit = 0, note = '' } = line;
  const modifiers = (line.modifiers ?? []).map((label, at) => {
    const times = modifierQuantities[modifierIds[at] ?? ''];
    return times ? `${times}× ${label}` : label;
  });
  const cost = optionsPerUnit > 0 ? ` +${fmtNum(optionsPerUnit)}` : '';
  return [modifiers.join(', ') + cost, note.trim()].filter((part) => part.trim()).join(' · ');
}
