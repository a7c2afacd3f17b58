/*
 * Sets the outlet's tax, rounding and payment mode, opens a second outlet with the same settings,
 * and gives both the same ways to pay.
 */
import { DEFAULT_PAYMENT_METHODS } from '@meradin/domain/money/defaultPaymentMethods';
import { outlets } from '../../outlet/outlets.ts';
import { taxCategories } from '../../outlet/taxCategories.ts';
import { paymentMethods } from '../../payment/paymentMethods.ts';
import type { SampleShop } from '../sampleShop.ts';

/**
 * Methods that aren't named here are still stored, but switched off.
 */
const TAKEN = ['cash', 'qris', 'qris_dynamic', 'edc_card', 'tab'];
const ON_ACCOUNT = { method: 'tab', display_order: 800 };

/** How customers pay, the tax within the prices, and the other shop, which goods can be sent to. */
export function addShopPlace({ db, outlet, now }: SampleShop): void {
  const charges = {
    pay_mode: 'pay_first',
    ppn_rate: '11.00',
    rounding_strategy: 'nearest_100',
    tax_confirmed_at: now.toISOString(),
  } as const;
  db.update(outlets, outlet.id, charges);
  // The id is dropped so that the second outlet doesn't take over the first one's. Charges, name
  // and address are spread later and win over the copy.
  const { id: _id, ...like } = outlet;
  const second = db.insert(outlets, {
    ...like,
    ...charges,
    name: 'Depok',
    address_line1: 'Jl. Margonda Raya 210, Depok',
  });
  // A row of payment methods carries the id of its outlet.
  for (const { id } of [outlet, second]) {
    db.insert(paymentMethods, {
      id,
      methods: [...DEFAULT_PAYMENT_METHODS, ON_ACCOUNT].map((config) => ({
        ...config,
        enabled: TAKEN.includes(config.method),
      })),
    });
  }
  db.insert(taxCategories, { name: 'Barang dagangan', tax: 'ppn' });
}
