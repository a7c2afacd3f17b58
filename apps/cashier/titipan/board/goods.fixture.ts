import type { Goods } from './goods';

/** Three bags of Bu Rina, half of it paid. */
export const aDropOff = (more: Partial<Goods> = {}): Goods => ({
  ...{ order_id: 'order-142', outlet_id: 'outlet-1', device_id: null, customer_id: null },
  ...{
    nota_prefix: 'LDY',
    nota_letter: 'A',
    nota_seq: 142,
    nota_number: 'LDY-A-0142',
    nota_duplicate: false,
  },
  ...{
    customer_name: 'Bu Rina',
    customer_phone_e164: '+628120000142',
    notes: '',
    bags: 3,
    bags_collected: 0,
  },
  ...{ pay_timing: 'deposit', ref_label: null, item_desc: null, legacy_number: null, status: 'received' },
  ...{ ready_at: '2026-01-10T10:00:00.000Z', created_at: '2026-01-08T03:20:00.000Z' },
  ...{ status_changed_at: '2026-01-08T03:20:00.000Z', updated_at: '2026-01-08T03:20:00.000Z' },
  ...{ ppn_bp: 0, pb1_bp: 0, ppn_bm_bp: 0, service_charge_bp: 0, stacked_pb1_bp: 0 },
  ...{ ppn_on_service_charge: null, rounding_step: 100, overpaid_kept_minor: 0, overpaid_returned_at: null },
  ...{ grand_total_minor: 72_800, paid_minor: 50_000, balance_minor: 22_800 },
  bill: {
    ...{ subtotal: 72_800, tax_total: 0, discount_total: 0, service_charge_total: 0, rounding_adjustment: 0 },
    grand_total: 72_800,
  },
  lines: [
    {
      ...{ id: 'wash', item_id: 'wash', name: { 'id-ID': 'Cuci Setrika' }, quantity: '1' },
      ...{ measured_grams: 4_200, charged_grams: 4_200, bag_grams: [2_000, 2_200] },
      ...{ price_minor: 37_800, line_subtotal: 37_800 },
    },
    {
      ...{ id: 'cover', item_id: 'cover', name: { 'id-ID': 'Bed Cover' }, quantity: '1' },
      ...{ measured_grams: null, charged_grams: null, price_minor: 35_000, line_subtotal: 35_000 },
    },
  ],
  ...more,
});
