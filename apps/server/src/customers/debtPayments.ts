import { writtenNames } from '@meradin/domain/bill/writtenNames';
import { addAmounts } from '@meradin/domain/money/amounts';
import { NO_MONEY } from '@meradin/domain/shift/moneyIn';
import {
  type CustomerDebt,
  CustomerDebts,
  DebtPaymentAnswer,
  NewDebtPayment,
} from '@meradin/wire/customers/debts';
import { announce, changeOrder } from '../bills/announce.ts';
import { isStanding, quantityText } from '../bills/lines.ts';
import { takeMoney } from '../bills/money.ts';
import { insertOrder } from '../bills/newOrder.ts';
import { orderItems, orders } from '../bills/rows.ts';
import { tenants } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { authorOf } from '../session/approvals.ts';
import { shiftToBook } from '../shift/shiftRows.ts';
import { titipanStates } from '../titipan/rows.ts';
import { soldItems } from '../transactions/soldItems.ts';
import { debtPayments } from './debtPaymentRows.ts';
import { debts } from './debts.ts';
import { countPoints } from './earnedPoints.ts';
import { customers } from './rows.ts';

export const debtPaymentRoutes = resource('debt_payments', (route) => {
  route.get(
    '/v1/customers/:customer_id/debts',
    { who: { can: 'sales.order.create' }, answer: CustomerDebts },
    ({ db, params, tenantId }) => {
      const { id } = db.get(customers, params.customer_id);
      const open = db
        .list(debts, { customer_id: id }, { order: 'created_at' })
        .filter(({ amount_minor, paid_minor }) => paid_minor < amount_minor);
      return {
        debts: open.map((debt) => withGoods(db, debt)),
        open_total_amount_minor: addAmounts(open.map((debt) => debt.amount_minor - debt.paid_minor)),
        open_count: open.length,
        ceiling_minor: db.get(tenants, tenantId).member_debt_ceiling_minor || undefined,
      };
    },
  );

  route.post(
    '/v1/debts/:debt_id/payments',
    {
      who: { can: 'sales.payment.take' },
      body: NewDebtPayment,
      answer: DebtPaymentAnswer,
      tells: 'customers_changed',
    },
    (call) => {
      const { db, body, params, now } = call;
      const debt = db.get(debts, params.debt_id);
      const { payment } = body;
      const owed = debt.amount_minor - debt.paid_minor;
      if (payment.amount > owed) refuse(422, 'debt_overpaid', { outstanding_minor: owed });
      // One debt isn't paid by another, nor by what was given or came ahead.
      if (payment.amount === 0 || NO_MONEY.includes(payment.method)) refuse(422, 'payment_method_off');
      const outlet = db.get(outlets, body.outlet_id);
      const shift = shiftToBook(db, outlet.id);
      const userId = authorOf(call, body.actor_user_id).id;
      const order = insertOrder(
        call,
        {
          client_event_id: body.client_event_id,
          outlet_id: outlet.id,
          fulfillment_type: 'takeaway',
          customer_id: debt.customer_id,
          lines: [],
        },
        outlet,
        {
          kind: 'debt_settlement',
          status: 'closed',
          closed_at: now,
          closed_by_event_id: body.client_event_id,
          cashier_user_id: userId,
          subtotal: payment.amount,
          grand_total: payment.amount,
        },
      );
      takeMoney(db, [payment], { order, shift, at: now, userId, deposit: false, isPaid: false });
      db.insert(debtPayments, { debt_id: debt.id, order_id: order.id, amount_minor: payment.amount });
      db.update(debts, debt.id, { paid_minor: debt.paid_minor + payment.amount });
      const source = db.get(orders, debt.source_order_id);
      countPoints(db, source, { at: now, userId });
      // The sale says how much of it is still owed.
      changeOrder(call, source);
      announce(call, order, 'order.created');
      return {
        settlement_order_id: order.id,
        order_number: order.order_number,
        outstanding_minor: owed - payment.amount,
      };
    },
  );
});

function withGoods(
  db: Db,
  debt: Omit<CustomerDebt, 'order_number' | 'goods' | 'customer_mismatch'>,
): CustomerDebt {
  const order = db.get(orders, debt.source_order_id);
  const lines = db
    .list(orderItems, { order_id: order.id })
    .filter((line) => isStanding(line) && !line.parent_order_item_id);
  const { itemOf } = soldItems(db, lines);
  return {
    ...debt,
    order_number: order.order_number,
    nota_number: order.titipan && db.find(titipanStates, order.id)?.nota_number,
    goods: lines.map((line) => ({
      name: line.name,
      name_localized: itemOf(line.item_id)?.name_localized ?? writtenNames(line),
      quantity: quantityText(line.quantity),
    })),
    customer_mismatch: order.customer_id !== null && order.customer_id !== debt.customer_id,
  };
}
