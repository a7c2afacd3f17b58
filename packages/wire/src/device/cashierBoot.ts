import Type, { type Static } from 'typebox';
import { IdOf } from '../fields.ts';
import { TaxCategoryList } from '../outlet/taxCategories.ts';
import { PaymentMethodList } from '../payment/paymentMethods.ts';
import { FloorTableList } from '../tables/tables.ts';

export const CashierBootQuery = Type.Object({ outlet_id: IdOf('outlets') });

/** What a till needs of its outlet as it starts, in one answer. */
export const CashierBootSnapshot = Type.Object({
  tables: FloorTableList.properties.tables,
  payment_methods: PaymentMethodList.properties.methods,
  tax_categories: TaxCategoryList.properties.tax_categories,
});
export type CashierBootSnapshot = Static<typeof CashierBootSnapshot>;
