/*
 * Prepares the outlet row and its payment methods for the gym. Every default method is kept in the
 * list, but only those in TAKEN are switched on. Modules the outlet already has stay, and the set
 * keeps one from being listed twice.
 */
import { DEFAULT_PAYMENT_METHODS } from '@meradin/domain/money/defaultPaymentMethods';
import { outlets } from '../../outlet/outlets.ts';
import { paymentMethods } from '../../payment/paymentMethods.ts';
import type { SampleShop } from '../sampleShop.ts';

const TAKEN = ['cash', 'qris'];
const MODULES = ['member_bulanan', 'paket_sesi', 'jadwal_kelas', 'kartu_stempel'];

/** Too small for value added tax. */
export function addGymPlace({ db, outlet, now }: SampleShop): void {
  db.update(outlets, outlet.id, {
    pay_mode: 'pay_first',
    rounding_strategy: 'none',
    tax_confirmed_at: now.toISOString(),
    modules: [...new Set([...(outlet.modules ?? []), ...MODULES])],
  });
  db.insert(paymentMethods, {
    id: outlet.id,
    methods: DEFAULT_PAYMENT_METHODS.map((config) => ({ ...config, enabled: TAKEN.includes(config.method) })),
  });
}
