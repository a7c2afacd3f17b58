import type { MoneyMinor } from '../money/amounts.ts';

/** Something that a guest may add to an item or choose about it. */
export interface ItemOption {
  id: string;
  price_delta_minor: MoneyMinor;
  display_order?: number;
  /** Other prices for single sizes, by the id of the size or of the option that stands for it. */
  size_overrides?: Readonly<Record<string, MoneyMinor>> | null;
}

export interface OptionGroup<Option extends ItemOption = ItemOption> {
  id: string;
  is_required: boolean;
  selection_min: number;
  selection_max: number;
  allow_quantity?: boolean;
  display_order?: number;
  modifiers: readonly Option[];
}

/** The chosen option ids of each group. */
export type OptionSelection = Readonly<Record<string, readonly string[]>>;
/** How often an option is taken, by its id; missing means once. */
export type OptionQuantities = Readonly<Record<string, number>>;

export const MIN_MODIFIER_QUANTITY = 1;
export const MAX_MODIFIER_QUANTITY = 20;

type Groups = readonly OptionGroup[];

/** A required group needs at least one, whatever its minimum says; none needs more than it has. */
export const minimumOf = (group: OptionGroup): number =>
  Math.min(group.modifiers.length, Math.max(group.selection_min, group.is_required ? 1 : 0));

export const emptyModifierSelection = (groups: Groups): OptionSelection =>
  Object.fromEntries(groups.map((group) => [group.id, []]));

export const selectionFromIds = (groups: Groups, ids: readonly string[]): OptionSelection =>
  Object.fromEntries(
    groups.map((group) => [
      group.id,
      group.modifiers.filter((option) => ids.includes(option.id)).map((option) => option.id),
    ]),
  );

/** In a group with one choice the tapped option takes the place of the other; a full group takes no more. */
export function toggleModifier(
  selection: OptionSelection,
  group: OptionGroup,
  optionId: string,
): OptionSelection {
  const chosen = selection[group.id] ?? [];
  const isSingle = group.selection_max <= 1;
  if (chosen.includes(optionId)) {
    if (isSingle && minimumOf(group) > 0) return selection;
    return { ...selection, [group.id]: chosen.filter((id) => id !== optionId) };
  }
  if (isSingle) return { ...selection, [group.id]: [optionId] };
  return chosen.length < group.selection_max
    ? { ...selection, [group.id]: [...chosen, optionId] }
    : selection;
}

export const groupsFallingShort = <Group extends OptionGroup>(
  groups: readonly Group[],
  selection: OptionSelection,
): Group[] => groups.filter((group) => (selection[group.id]?.length ?? 0) < minimumOf(group));

/** In the order of the groups and their options, so that equal choices make equal lines. */
export const selectedModifierIds = (groups: Groups, selection: OptionSelection): string[] =>
  chosenOptions(groups, selection).map(({ option }) => option.id);

export const modifierQuantity = (quantities: OptionQuantities | undefined, optionId: string): number =>
  Math.min(MAX_MODIFIER_QUANTITY, Math.max(MIN_MODIFIER_QUANTITY, Math.floor(quantities?.[optionId] ?? 1)));

/** As a cart line stores them: only what is taken more than once. */
export const selectedModifierQuantities = (
  groups: Groups,
  selection: OptionSelection,
  quantities?: OptionQuantities,
): Record<string, number> =>
  Object.fromEntries(
    chosenOptions(groups, selection)
      .filter(({ group }) => group.allow_quantity)
      .map(({ option }) => [option.id, modifierQuantity(quantities, option.id)] as const)
      .filter(([, quantity]) => quantity > 1),
  );

/** What the option costs now; `size` is the chosen size, which may itself be an option. */
export function modifierDeltaForPicks(
  optionId: string,
  delta: MoneyMinor,
  overrides: ItemOption['size_overrides'],
  picks: OptionSelection,
  size?: string | null,
): MoneyMinor {
  if (!overrides) return delta;
  const picked = [...(size ? [size] : []), ...Object.values(picks).flat()];
  const by = picked.find((id) => id !== optionId && Object.hasOwn(overrides, id));
  return by === undefined ? delta : (overrides[by] ?? delta);
}

export const optionDeltaForSelection = (
  selection: OptionSelection,
  option: ItemOption,
  size?: string | null,
): MoneyMinor =>
  modifierDeltaForPicks(option.id, option.price_delta_minor, option.size_overrides, selection, size);

/** What all chosen options add to one unit. */
export const selectionPriceDelta = (
  groups: Groups,
  selection: OptionSelection,
  quantities?: OptionQuantities,
  size?: string | null,
): MoneyMinor =>
  chosenOptions(groups, selection).reduce((sum, { group, option }) => {
    const times = group.allow_quantity ? modifierQuantity(quantities, option.id) : 1;
    return sum + optionDeltaForSelection(selection, option, size) * times;
  }, 0);

function chosenOptions(groups: Groups, selection: OptionSelection) {
  return groups.flatMap((group) =>
    group.modifiers
      .filter((option) => selection[group.id]?.includes(option.id))
      .map((option) => ({ group, option })),
  );
}
