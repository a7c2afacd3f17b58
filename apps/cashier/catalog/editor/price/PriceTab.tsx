import { SellUnitPart } from '../weigh/SellUnitPart';
import { CostPart } from './CostPart';
import { PricePart } from './PricePart';
import { TaxPart } from './TaxPart';

/** What a guest pays, what it costs, and what the taxes take. */
export const PriceTab = () => (
  <>
    <SellUnitPart />
    <PricePart />
    <CostPart />
    <TaxPart />
  </>
);
