/*
 * Sets up the sample outlet for selling: its own settings, its floor tables, its payment methods
 * and two tax categories. The outlet row must be there already, because it is updated by id and
 * its id also ties the tables to it and keys the payment methods.
 */
import { DEFAULT_PAYMENT_METHODS } from '@meradin/domain/money/defaultPaymentMethods';
import { outlets } from '../outlet/outlets.ts';
import { taxCategories } from '../outlet/taxCategories.ts';
import { paymentMethods } from '../payment/paymentMethods.ts';
import { floorTables } from '../tables/tables.ts';
import type { SampleShop } from './sampleShop.ts';

const TABLES: [area: string, seats: number[]][] = [
  ['Dalam', [2, 2, 4, 4, 4, 6]],
  ['Teras', [2, 2, 4, 4]],
];
const TAKEN = ['cash', 'qris', 'qris_dynamic', 'edc_card', 'voucher', 'tab'];
const ON_ACCOUNT = { method: 'tab', display_order: 800 };

/** Where the guests sit, how they pay, and the tax that they pay. */
export function addPlace({ db, outlet, now }: SampleShop): void {
  db.update(outlets, outlet.id, {
    business_type: 'coffee_shop',
    pay_mode: 'pay_first',
    sales_platforms: ['gofood', 'grabfood'],
    pb1_rate: '10.00',
    rounding_strategy: 'nearest_500',
    tax_confirmed_at: now.toISOString(),
  });
  // Codes count on across the areas: Dalam has six tables, 1 to 6, so Teras goes on with 7 to 10.
  const places = TABLES.flatMap(([area, seats]) => seats.map((count) => ({ area, seats: count })));
  for (const [i, place] of places.entries()) {
    db.insert(floorTables, { ...place, outlet_id: outlet.id, code: `${i + 1}`, cleaning_status: 'clean' });
  }
  // A method outside TAKEN stays in the list, switched off.
  db.insert(paymentMethods, {
    id: outlet.id,
    methods: [...DEFAULT_PAYMENT_METHODS, ON_ACCOUNT].map((config) => ({
      ...config,
      enabled: TAKEN.includes(config.method),
      // Where the till can watch the payment arrive, it offers that first.
      ...(config.method === 'qris_dynamic' && { display_order: 199 }),
    })),
  });
  db.insert(taxCategories, { name: 'Makanan & minuman', tax: 'pb1' });
  db.insert(taxCategories, { name: 'Tanpa pajak', tax: 'none' });
}
