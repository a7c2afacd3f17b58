/*
 * Switches on stored value with its bonus tiers, then writes a closed order, a payment and a
 * balance move for each top-up in PAID_AHEAD. The payments hang on the outlet's last closed shift,
 * so that shift's figures are summed again after the last of them. Shifts and the named customers
 * must exist before this runs.
 */
import { randomUUID } from 'node:crypto';
import { nextNumber } from '../bills/newOrder.ts';
import { orders, payments } from '../bills/rows.ts';
import { customers } from '../customers/rows.ts';
import { storedValueMoves, storedValueSettings } from '../customers/storedValueRows.ts';
import { shiftSums } from '../shift/shiftFigures.ts';
import { lastClosedShiftAt, shifts } from '../shift/shiftRows.ts';
import type { SampleShop } from './sampleShop.ts';

/**
 * The bonuses are written by hand and must agree with the tiers below: 200,000 at 5 percent gives
 * 10,000, 500,000 at 10 percent gives 50,000, and 50,000 is under the first tier.
 */
const PAID_AHEAD: [name: string, amount: number, bonus: number][] = [
  ['Ayu Wulandari', 200_000, 10_000],
  ['Dewi Anggraeni', 50_000, 0],
  ['Hesti Kurniawati', 500_000, 50_000],
  ['Rizky Aditya', 100_000, 5_000],
];

/** Regulars who paid ahead by QRIS on the last day, some with a bonus. */
export function addBalances({ db, outlet }: SampleShop): void {
  db.insert(storedValueSettings, {
    id: db.tenantId!,
    enabled: true,
    min_topup_minor: 20_000,
    max_balance_minor: 2_000_000,
    bonus_enabled: true,
    tiers: [
      { from_minor: 100_000, percent: 5 },
      { from_minor: 500_000, percent: 10 },
    ],
  });
  const last = lastClosedShiftAt(db, outlet.id);
  // With no closed shift the settings stay, but nobody gets a balance.
  if (!last?.closed_at) return;
  const { id: shift_id, closed_at, cashier_user_id } = last;
  for (const [minutes, [name, amount, bonus]] of PAID_AHEAD.entries()) {
    const customer = db.first(customers, { name })!;
    // Counts back from closing: the first top-up is 60 minutes before it, the next 67, then 74 and
    // 81.
    const at = new Date(Date.parse(closed_at) - (60 + 7 * minutes) * 60_000).toISOString();
    const client_event_id = randomUUID();
    const order = db.insert(orders, {
      ...nextNumber(db, outlet.id),
      client_event_id,
      closed_by_event_id: client_event_id,
      opened_at: at,
      updated_at: at,
      closed_at: at,
      opened_by_user_id: cashier_user_id,
      cashier_user_id,
      customer_id: customer.id,
      customer_name: name,
      tax_total: 0,
      discount_total: 0,
      service_charge_total: 0,
      tip_amount: 0,
      rounding_adjustment: 0,
      subtotal: amount,
      grand_total: amount,
      outlet_id: outlet.id,
      kind: 'saldo_topup',
      status: 'closed',
      source: 'cashier',
      vertical: outlet.vertical,
      fulfillment_type: 'takeaway',
      terms: {},
    });
    const payment = db.insert(payments, {
      order_id: order.id,
      shift_id,
      amount,
      method: 'qris',
      deposit: false,
      user_id: cashier_user_id,
      processed_at: at,
    });
    // The balance grows by the bonus too, while the order and payment hold only what was paid:
    // 210,000 against 200,000 for Ayu.
    db.insert(storedValueMoves, {
      customer_id: customer.id,
      payment_id: payment.id,
      kind: 'topup',
      undoes_id: null,
      amount_minor: amount + bonus,
      paid_minor: amount,
      actor_user_id: cashier_user_id,
      created_at: at,
    });
  }
  // The report of that shift was printed with them on it.
  db.update(shifts, shift_id, { figures: shiftSums(db, last).figures });
}
