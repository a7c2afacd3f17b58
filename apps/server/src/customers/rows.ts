import { Customer } from '@meradin/wire/customers/customers';
import { IdOf, Nullable } from '@meradin/wire/fields';
import Type from 'typebox';
import { table } from '../core/store/table.ts';

export const customers = table(
  'customers',
  Type.Object({
    ...Customer.properties,
    /** They were entered twice, and are this one now. */
    merged_into: Nullable(IdOf('customers')),
  }),
  { unique: [['phone']] },
);
