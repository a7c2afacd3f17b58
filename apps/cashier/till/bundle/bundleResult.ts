import { type BundlePicks, pickedOptions } from '@meradin/domain/catalog/bundlePicks';
import type { BundleChoice, BundleOption } from '../../catalog/bundleChoices';
import { secureUuidV4 } from '../../platform/random';

/** What a guest wants about one part of a package, such as less sugar. */
export interface PartOptions {
  ids: readonly string[];
  labels: readonly string[];
  quantities?: Readonly<Record<string, number>>;
  /** What it adds to one. */
  priceDelta: number;
}

export interface BundleChild {
  localId: string;
  parentLocalId: string;
  slotID: string;
  slotName: string;
  optionID: string;
  itemVariantID: string;
  label: string;
  upchargeMinor: number;
  modifierIds?: readonly string[];
  modifierLabels?: readonly string[];
  modifierQuantities?: Readonly<Record<string, number>>;
  modifierPriceDelta?: number;
  option: BundleOption;
}

/** A package as a guest has put it together. */
export interface BundleResult {
  parent: {
    localId: string;
    itemId: string;
    name: string;
    unitPriceMinor: number;
    note?: string;
    allergy?: boolean;
  };
  children: BundleChild[];
}

type Child = Omit<BundleChild, 'localId' | 'parentLocalId'>;

/** The parts in the order of their choices. */
export const projectBundleChildren = (
  choices: readonly BundleChoice[],
  picks: BundlePicks,
  wishes: Readonly<Record<string, PartOptions>>,
): Child[] =>
  pickedOptions(choices, picks).map(({ slot, option }): Child => {
    const wish = wishes[option.id];
    return {
      slotID: slot.id,
      slotName: slot.name,
      optionID: option.id,
      itemVariantID: option.itemVariantID,
      label: option.label || option.itemVariantID,
      upchargeMinor: option.upchargeMinor,
      ...(wish?.ids.length && {
        modifierIds: wish.ids,
        modifierLabels: wish.labels,
        modifierQuantities: wish.quantities,
        modifierPriceDelta: wish.priceDelta,
      }),
      option,
    };
  });

/** Bills of two tills may meet, so the ids are random. */
export function bundleResult(
  about: Omit<BundleResult['parent'], 'localId'>,
  children: readonly Child[],
): BundleResult {
  const localId = `bundle-${secureUuidV4()}`;
  return {
    parent: { localId, ...about },
    children: children.map((child) => ({
      ...child,
      localId: `bundle-child-${secureUuidV4()}`,
      parentLocalId: localId,
    })),
  };
}
