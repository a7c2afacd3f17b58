import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import type { PickRule } from './bundleSlot.ts';

interface PickOption {
  id: string;
  upchargeMinor: MoneyMinor;
}

/** A choice that comes with a package, with what may be taken for it. */
export interface PickSlot<Option extends PickOption = PickOption> extends PickRule {
  id: string;
  name: string;
  options: readonly Option[];
}

/** The chosen option ids of each slot, in the order in which they were chosen. */
export type BundlePicks = Readonly<Record<string, readonly string[]>>;

/** What the options of a part add to its price, by the id of the part. */
export type PartPrices = Readonly<Record<string, { priceDelta: MoneyMinor }>>;

/**
 * The tapped one takes the place of the other where there is one choice, and stays where it is needed. "full": first
 * another has to go.
 */
export function togglePick(picks: BundlePicks, slot: PickSlot, optionId: string): BundlePicks | 'full' {
  const chosen = picks[slot.id] ?? [];
  if (slot.maxPick === 1 && slot.minPick === 1 && chosen.includes(optionId)) return picks;
  const without = chosen.filter((id) => id !== optionId);
  if (without.length < chosen.length) return { ...picks, [slot.id]: without };
  if (slot.maxPick === 1) return { ...picks, [slot.id]: [optionId] };
  return chosen.length < slot.maxPick ? { ...picks, [slot.id]: [...chosen, optionId] } : 'full';
}

/** False as well while nobody knows what can be chosen. */
export const bundlePicksComplete = (slots: readonly PickSlot[] | null, picks: BundlePicks): boolean =>
  slots?.every(({ id, minPick, maxPick }) => {
    const count = picks[id]?.length ?? 0;
    return count >= minPick && count <= maxPick;
  }) ?? false;

/** The chosen options in the order of their slots; one that its slot no longer has is left out. */
export const pickedOptions = <Option extends PickOption>(
  slots: readonly PickSlot<Option>[],
  picks: BundlePicks,
): { slot: PickSlot<Option>; option: Option }[] =>
  slots.flatMap((slot) =>
    (picks[slot.id] ?? []).flatMap((id) => {
      const option = slot.options.find((each) => each.id === id);
      return option ? { slot, option } : [];
    }),
  );

export const bundleTotal = (
  slots: readonly PickSlot[],
  picks: BundlePicks,
  customised: PartPrices,
  base: MoneyMinor,
): MoneyMinor =>
  addAmounts([
    base,
    ...pickedOptions(slots, picks).map(
      ({ option }) => option.upchargeMinor + (customised[option.id]?.priceDelta ?? 0),
    ),
  ]);
