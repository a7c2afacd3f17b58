/*
 * Sets up how the laundry's outlet takes money and handles drop-offs. It updates the existing
 * outlet, then stores payment methods and titipan settings under the outlet's own id, so the
 * outlet must be there first.
 */
import { DEFAULT_PAYMENT_METHODS } from '@meradin/domain/money/defaultPaymentMethods';
import { outlets } from '../../outlet/outlets.ts';
import { paymentMethods } from '../../payment/paymentMethods.ts';
import { titipanSettings } from '../../titipan/titipanSettings.ts';
import type { SampleShop } from '../sampleShop.ts';

/**
 * The other default methods are stored as well, but switched off.
 */
const TAKEN = ['cash', 'qris'];

/** Too small for value added tax. */
export function addLaundryPlace({ db, outlet, now }: SampleShop): void {
  db.update(outlets, outlet.id, {
    pay_mode: 'pay_first',
    rounding_strategy: 'nearest_100',
    tax_confirmed_at: now.toISOString(),
  });
  db.insert(paymentMethods, {
    id: outlet.id,
    methods: DEFAULT_PAYMENT_METHODS.map((config) => ({ ...config, enabled: TAKEN.includes(config.method) })),
  });
  // The prefix and the cancel fee are written out again in dropOffs.ts; change them in both
  // places.
  db.insert(titipanSettings, {
    id: outlet.id,
    settings: {
      nota_prefix: 'LDY',
      dp_default_kind: 'pct',
      dp_default_value: 5_000,
      print_bag_labels: true,
      reminder_days: 3,
      unclaimed_action: 'manager_close',
      final_notice_days: 30,
      cancel_fee_kind: 'fixed',
      cancel_fee_value: 5_000,
      till_opens_on: 'titipan',
    },
  });
}
