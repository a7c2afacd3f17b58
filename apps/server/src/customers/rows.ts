import { Customer } from '@meradin/wire/customers/customers';
import { table } from '../core/store/table.ts';

export const customers = table('customers', Customer, { unique: [['phone']] });
