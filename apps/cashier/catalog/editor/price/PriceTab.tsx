import { CostPart } from './CostPart';
import { PricePart } from './PricePart';
import { TaxPart } from './TaxPart';

/** What a guest pays, what it costs, and what the taxes take. */
export const PriceTab = () => (
  <>
    <PricePart />
    <CostPart />
    <TaxPart />
  </>
);
