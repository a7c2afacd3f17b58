/*
 * Sets up the outlet itself: tax and rounding, the ways to pay, and the café tables. It updates
 * the tenant and the outlet, which must exist, and inserts the rest.
 */
import { DEFAULT_PAYMENT_METHODS } from '@meradin/domain/money/defaultPaymentMethods';
import { tenants } from '../../core/identity.ts';
import { outlets } from '../../outlet/outlets.ts';
import { taxCategories } from '../../outlet/taxCategories.ts';
import { paymentMethods } from '../../payment/paymentMethods.ts';
import { floorTables } from '../../tables/tables.ts';
import type { SampleShop } from '../sampleShop.ts';

const TAKEN = ['cash', 'qris', 'edc_card'];

/** How guests pay, the tax on food, and four tables to eat at. */
export function addHallPlace({ db, outlet, now }: SampleShop): void {
  db.update(tenants, db.first(tenants, {})!.id, { item_tax_inclusive_default: false });
  db.update(outlets, outlet.id, {
    pay_mode: 'order_first',
    pb1_rate: '10.00',
    rounding_strategy: 'nearest_500',
    tax_confirmed_at: now.toISOString(),
  });
  // The row goes under the outlet's own id. Default methods outside TAKEN stay listed but switched
  // off.
  db.insert(paymentMethods, {
    id: outlet.id,
    methods: DEFAULT_PAYMENT_METHODS.map((config) => ({
      ...config,
      enabled: TAKEN.includes(config.method),
    })),
  });
  db.insert(taxCategories, { name: 'Makanan & minuman', tax: 'pb1' });
  // addHallPlan looks these tables up by code, so a new name has to be changed there too.
  for (const code of ['Kafe 1', 'Kafe 2', 'Kafe 3', 'Kafe 4']) {
    db.insert(floorTables, { outlet_id: outlet.id, code, seats: 4, area: 'Kafe', cleaning_status: 'clean' });
  }
}
