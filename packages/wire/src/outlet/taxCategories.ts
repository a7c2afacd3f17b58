import Type, { type Static } from 'typebox';
import { Id, OneOf } from '../fields.ts';

/** What the business charges on a kind of goods. The rates stand at the outlet. */
export const TaxCategory = Type.Object({
  id: Id,
  name: Type.String(),
  /** Restaurant tax, value-added tax, or none. */
  tax: OneOf(['pb1', 'ppn', 'none']),
});
export type TaxCategory = Static<typeof TaxCategory>;

export const TaxCategoryList = Type.Object({ tax_categories: Type.Array(TaxCategory) });
export type TaxCategoryList = Static<typeof TaxCategoryList>;
