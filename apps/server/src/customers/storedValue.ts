import { saldoBonus, saldoMaxTopUp, validateSaldoTiers } from '@meradin/domain/saldo/saldoTiers';
import {
  NewTopUp,
  StoredValue,
  type StoredValueEntry,
  StoredValueSettings,
  TopUpAnswer,
} from '@meradin/wire/customers/storedValue';
import { announce } from '../bills/announce.ts';
import { takeMoney } from '../bills/money.ts';
import { insertOrder } from '../bills/newOrder.ts';
import { orders, payments } from '../bills/rows.ts';
import { users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { authorOf } from '../session/approvals.ts';
import { shiftToBook } from '../shift/shiftRows.ts';
import { customers } from './rows.ts';
import { balanceOf, settingsOf, storedValueMoves, storedValueSettings } from './storedValueRows.ts';

/** What brings money at once. A balance must not be made of promises, nor of another balance. */
const TOPUP_METHODS = ['cash', 'qris', 'qris_static'];
const SHOWN = 100;

export const storedValueRoutes = resource('stored_value', (route) => {
  const settingsPath = '/v1/stored-value/settings';
  route.get(
    settingsPath,
    { who: { everybody: 'Tills offer what it allows.' }, answer: StoredValueSettings },
    ({ db }) => settingsOf(db),
  );
  route.put(
    settingsPath,
    {
      who: { can: 'settings.payment_methods.edit' },
      body: StoredValueSettings,
      answer: StoredValueSettings,
      tells: 'settings_changed',
    },
    ({ db, body }) => {
      const fault = validateSaldoTiers(tiersOf(body), body.min_topup_minor);
      if (fault) refuse(422, fault);
      const id = db.tenantId!;
      if (db.find(storedValueSettings, id)) db.update(storedValueSettings, id, body);
      else db.insert(storedValueSettings, { id, ...body });
      return settingsOf(db);
    },
  );

  const path = '/v1/customers/:customer_id/stored-value';
  route.get(path, { who: { can: 'sales.order.create' }, answer: StoredValue }, ({ db, params }) => {
    const { id } = db.get(customers, params.customer_id);
    const { face, paid } = balanceOf(db, id);
    return { balance_minor: face, paid_balance: paid, entries: entriesOf(db, id), settings: settingsOf(db) };
  });

  route.post(
    `${path}/topup`,
    {
      who: { can: 'customer.stored_value.manage' },
      body: NewTopUp,
      answer: TopUpAnswer,
      tells: 'customers_changed',
    },
    (call) => {
      const { db, body, params, now } = call;
      const customer = db.get(customers, params.customer_id);
      const { payment } = body;
      const { amount } = payment;
      const bonus = bonusFor(db, customer.id, amount);
      if (!TOPUP_METHODS.includes(payment.method)) refuse(422, 'payment_method_off');
      const outlet = db.get(outlets, body.outlet_id);
      const shift = shiftToBook(db, outlet.id);
      const userId = authorOf(call, body.actor_user_id).id;
      const order = insertOrder(
        call,
        {
          client_event_id: body.client_event_id,
          outlet_id: outlet.id,
          fulfillment_type: 'takeaway',
          customer_id: customer.id,
          lines: [],
        },
        outlet,
        {
          kind: 'saldo_topup',
          status: 'closed',
          closed_at: now,
          closed_by_event_id: body.client_event_id,
          cashier_user_id: userId,
          subtotal: amount,
          grand_total: amount,
        },
      );
      const [taken] = takeMoney(db, [payment], {
        ...{ order, shift, at: now, userId },
        deposit: false,
        isPaid: false,
      });
      const { id: tx_id } = db.insert(storedValueMoves, {
        customer_id: customer.id,
        kind: 'topup',
        amount_minor: amount + bonus,
        paid_minor: amount,
        payment_id: taken!.id,
        undoes_id: null,
        actor_user_id: userId,
        created_at: now,
      });
      announce(call, order, 'order.created');
      const { face, paid } = balanceOf(db, customer.id);
      return {
        tx_id,
        order_id: order.id,
        order_number: order.order_number,
        balance: face,
        paid_balance: paid,
        bonus,
      };
    },
  );
});

const tiersOf = ({ tiers }: StoredValueSettings) =>
  tiers.map(({ from_minor, percent }) => ({ fromMinor: from_minor, percent }));

/** Refuses what the business doesn't allow, by the balance of this very moment. */
function bonusFor(db: Db, customerId: string, amount: number): number {
  const settings = settingsOf(db);
  if (!settings.enabled) refuse(422, 'stored_value_disabled');
  if (amount === 0 || amount < settings.min_topup_minor) {
    refuse(422, 'stored_value_below_minimum', { min_topup: settings.min_topup_minor });
  }
  const tiers = settings.bonus_enabled ? tiersOf(settings) : [];
  const max_topup = saldoMaxTopUp(balanceOf(db, customerId).face, settings.max_balance_minor, tiers);
  if (amount > max_topup) {
    refuse(422, 'stored_value_over_maximum', { max: settings.max_balance_minor, max_topup });
  }
  return saldoBonus(amount, tiers);
}

function entriesOf(db: Db, customerId: string): StoredValueEntry[] {
  const moves = db.list(
    storedValueMoves,
    { customer_id: customerId },
    { order: '-created_at', limit: SHOWN },
  );
  return moves.map(({ id, kind, amount_minor, paid_minor, created_at, reason, ...move }) => {
    const payment = move.payment_id ? db.get(payments, move.payment_id) : undefined;
    const order = payment && db.get(orders, payment.order_id);
    return {
      ...{ id, kind, amount_minor, paid_minor, created_at, reason },
      bonus_minor: amount_minor - paid_minor,
      method: payment?.method,
      order_id: order?.id,
      order_number: order?.order_number,
      outlet_name: db.get(outlets, order?.outlet_id ?? move.outlet_id!).name,
      actor_name: db.find(users, move.actor_user_id)?.display_name ?? null,
      approver_name: move.approver_user_id ? db.find(users, move.approver_user_id)?.display_name : undefined,
    };
  });
}
