import Type, { type Static } from 'typebox';
import { Id } from './fields.ts';
import { PaymentMethodList } from './paymentMethods.ts';
import { FloorTableList } from './tables.ts';
import { TaxCategoryList } from './taxCategories.ts';

export const CashierBootQuery = Type.Object({ outlet_id: Id });

/** What a till needs of its outlet as it starts, in one answer. */
export const CashierBootSnapshot = Type.Object({
  tables: FloorTableList.properties.tables,
  payment_methods: PaymentMethodList.properties.methods,
  tax_categories: TaxCategoryList.properties.tax_categories,
});
export type CashierBootSnapshot = Static<typeof CashierBootSnapshot>;
