/*
 * Sets an outlet to payment before service, switches its payment methods on or off, and adds a few
 * regular customers.
 */
import { DEFAULT_PAYMENT_METHODS } from '@meradin/domain/money/defaultPaymentMethods';
import { customers } from '../../customers/rows.ts';
import { outlets } from '../../outlet/outlets.ts';
import { paymentMethods } from '../../payment/paymentMethods.ts';
import type { SampleShop } from '../sampleShop.ts';

const TAKEN = ['cash', 'qris', 'qris_dynamic', 'edc_card'];
const REGULARS = ['Joko Susilo', 'Fikri Ramadhan', 'Wahyu Nugroho', 'Hadi Santoso', 'Rina Marlina'];

/** No taxes and no rounding, so that every sum is easy to follow. */
export function addBarberPlace({ db, outlet, now }: SampleShop): void {
  db.update(outlets, outlet.id, {
    pay_mode: 'pay_first',
    rounding_strategy: 'none',
    tax_confirmed_at: now.toISOString(),
  });
  // The row takes the outlet's own id. Methods that aren't in TAKEN stay in the list, only
  // disabled.
  db.insert(paymentMethods, {
    id: outlet.id,
    methods: DEFAULT_PAYMENT_METHODS.map((config) => ({
      ...config,
      enabled: TAKEN.includes(config.method),
      // Codes for exact sums come first.
      ...(config.method === 'qris_dynamic' && { display_order: 199 }),
    })),
  });
  for (const [i, name] of REGULARS.entries()) {
    // The index is the last digit, which keeps numbers distinct and equally long for up to ten
    // names.
    const phone = `+62812000030${i}`;
    db.insert(customers, { name, phone, tier: 'reguler', loyalty_points: 0, notes: '' });
  }
}
