/*
 * Puts together the parts of the price tab, in the order in which they appear. A stored ingredient
 * gets its buying price and its packs; other items get the selling parts, with packs added for a
 * good whose stock is tracked. That condition reads the draft, so the packs come and go as the
 * kind or the stock switch is changed, before anything is saved.
 */
import { isIngredient } from '../../isIngredient';
import { useOpenItem } from '../useDraft';
import { SellUnitPart } from '../weigh/SellUnitPart';
import { AheadPart } from './AheadPart';
import { CostPart } from './CostPart';
import { IngredientPricePart } from './IngredientPricePart';
import { MorePricesPart } from './more/MorePricesPart';
import { PricePart } from './PricePart';
import { PurchaseUnitsPart } from './PurchaseUnitsPart';
import { TaxPart } from './TaxPart';

/** What a guest pays, what it costs, and what the taxes take. Ingredients are only bought. */
export function PriceTab() {
  const { item, draft } = useOpenItem();
  // A new item has no `item` to test and therefore gets the selling parts.
  if (item && isIngredient(item)) {
    return (
      <>
        <IngredientPricePart item={item} />
        <PurchaseUnitsPart />
      </>
    );
  }
  return (
    <>
      <SellUnitPart />
      <PricePart />
      <MorePricesPart />
      <CostPart />
      {draft.kind === 'good' && draft.trackStock && <PurchaseUnitsPart />}
      <TaxPart />
      <AheadPart />
    </>
  );
}
