import { type OptionSelection, selectionPriceDelta } from '@meradin/domain/options/selection';
import type { ModifierGroup } from '@meradin/wire/catalog/items';
import type { CartLine } from '../../order/cartLine';

type Options = Pick<CartLine, 'modifierIds' | 'modifiers' | 'modifierQuantities'>;

/** What a guest has chosen and the menu no longer has. They still get it, for what it cost then. */
export interface GoneOptions {
  options: Options;
  /** What it costs altogether: the line knows no price of each. */
  amount: number;
}

/** `known` is what the menu still has of the line's options. */
export function goneOptions(
  line: CartLine,
  groups: readonly ModifierGroup[],
  known: OptionSelection,
): GoneOptions | undefined {
  const { modifierIds = [], modifiers = [], modifierQuantities, basePrice, optionsPerUnit = 0 } = line;
  const there = new Set(Object.values(known).flat());
  const isGone = (_: string, at: number) => !there.has(modifierIds[at]!);
  const ids = modifierIds.filter(isGone);
  if (ids.length === 0) return undefined;
  const all = line.lineAddOn ?? optionsPerUnit;
  const today = selectionPriceDelta(groups, known, modifierQuantities, line.itemVariantId);
  const times = Object.entries(modifierQuantities ?? {}).filter(([id]) => ids.includes(id));
  return {
    options: {
      modifierIds: ids,
      modifiers: modifiers.filter(isGone),
      modifierQuantities: Object.fromEntries(times),
    },
    // Of a line from elsewhere, nobody knows which part of its price that is.
    amount: basePrice === undefined ? 0 : all - today,
  };
}

export const withOptions = (options: Options, more: Options = {}): Options => ({
  modifierIds: [...(options.modifierIds ?? []), ...(more.modifierIds ?? [])],
  modifiers: [...(options.modifiers ?? []), ...(more.modifiers ?? [])],
  modifierQuantities: { ...options.modifierQuantities, ...more.modifierQuantities },
});
