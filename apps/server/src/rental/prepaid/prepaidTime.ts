import { waysThat } from '@meradin/domain/money/waysToPay';
import { prepaidPrice } from '@meradin/domain/rental/prepaid/price';
import { NewPrepaidSale, PrepaidSaleAnswer, PrepaidTime } from '@meradin/wire/rental/prepaidTime';
import { announce } from '../../bills/announce.ts';
import { takeMoney } from '../../bills/money.ts';
import { insertOrder } from '../../bills/newOrder.ts';
import { orderItems, orders } from '../../bills/rows.ts';
import { figuresOfBill, priceBill, workOut } from '../../bills/workedOut.ts';
import { itemVariants } from '../../catalog/itemRows.ts';
import { refuse } from '../../core/refusal.ts';
import { resource } from '../../core/resource.ts';
import { customers } from '../../customers/rows.ts';
import { outlets } from '../../outlet/outlets.ts';
import { shiftToBook } from '../../shift/shiftRows.ts';
import { rentalConfigOf } from '../configStore.ts';
import { rentalSessions } from '../rows.ts';
import { secondOf, whoPlays } from '../session.ts';
import { addHours, lotsOfMember, playsOnHours } from './lots.ts';

/** Promises don't buy time, and a code would need a bill that stands before it is paid. */
const NOT_TAKEN = waysThat(({ is, byServer = false }) => is !== 'ahead' && (is !== 'money' || byServer));

export const prepaidTimeRoutes = resource('rental_prepaid_time', (route) => {
  const path = '/v1/customers/:customer_id/prepaid-time';
  route.get(
    path,
    { who: { everybody: 'Whoever starts a unit sees which hours can pay for it.' }, answer: PrepaidTime },
    ({ db, params }) => ({ lots: lotsOfMember(db, db.get(customers, params.customer_id).id) }),
  );

  route.post(
    path,
    { who: { can: 'rental.kuota.manage' }, body: NewPrepaidSale, answer: PrepaidSaleAnswer },
    (call) => {
      const { db, body, params, now, user, publish } = call;
      const member = db.get(customers, params.customer_id);
      const outlet = db.get(outlets, body.outlet_id);
      const config = rentalConfigOf(db);
      const product = config.kuota_products.find(({ id, archived }) => id === body.product_id && !archived);
      const price = product && prepaidPrice(config, outlet.id, product);
      if (!price) return refuse(422, 'prepaid_time_off_sale');
      const { payment, client_event_id } = body;
      if (NOT_TAKEN.includes(payment.method)) refuse(422, 'payment_method_off');
      const shift = shiftToBook(db, outlet.id);

      const order = insertOrder(
        call,
        {
          client_event_id,
          outlet_id: outlet.id,
          fulfillment_type: 'takeaway',
          customer_id: member.id,
          lines: [],
        },
        outlet,
        { status: 'closed', closed_at: now, closed_by_event_id: client_event_id, cashier_user_id: user.id },
      );
      const { net, tax, taxRateFixed } = price;
      const variant = db.find(itemVariants, product.item_variant_id);
      const line = db.insert(orderItems, {
        order_id: order.id,
        name: product.name,
        item_id: variant ? variant.item_id : '',
        item_variant_id: variant ? variant.id : null,
        quantity: 1,
        unit_price_minor: net,
        line_subtotal: net,
        line_total: net + tax,
        line_tax_total: tax,
        kitchen_state: 'served',
        batch_id: client_event_id,
        batch_sent_at: now,
        line_kind: 'time',
        tax_code_fixed: 'PAJAK_HIBURAN',
        tax_rate_fixed: taxRateFixed,
        tax_amount_fixed: tax,
      });
      const { totals } = workOut(priceBill(db, order, [line]), { discount_total: 0, tip_amount: 0 });
      // The price may be another one since the cashier named it.
      if (payment.amount !== totals.totalRounded) {
        refuse(422, 'prepaid_time_price_changed', { total: totals.totalRounded });
      }
      const paid = db.update(orders, order.id, {
        ...figuresOfBill(db, order),
        taxes_by_code: Object.fromEntries(totals.taxByCode),
      });
      takeMoney(db, [payment], {
        order: paid,
        shift,
        at: now,
        userId: user.id,
        deposit: false,
        isPaid: false,
      });

      const playing = whoPlays(call, { member_customer_id: member.id });
      const { id } = addHours(db, product, {
        customer_id: member.id,
        outlet_id: outlet.id,
        order_id: order.id,
        kelas_id: product.kelas_id!,
        minutes_total: product.minutes,
        value_minor: net,
        created_at: secondOf(now),
      });
      for (const session of playing.filter((each) => playsOnHours(db, each, product.kelas_id))) {
        db.update(rentalSessions, session.id, { kuota_lot_ids: [...(session.kuota_lot_ids ?? []), id] });
        publish(session.outlet_id, { kind: 'rental_board_changed' });
      }
      announce(call, paid, 'order.created');
      publish(outlet.id, { kind: 'rental_board_changed' });
      const lot = lotsOfMember(db, member.id).find(({ lot_id }) => lot_id === id)!;
      return { order_id: order.id, order_number: order.order_number, lot };
    },
  );
});
