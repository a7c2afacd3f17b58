/*
 * Prices extra or changed work on a titipan order as an estimate, stores it, and turns it into
 * order lines once somebody agrees. A new request runs through agreedWork and priced, which work
 * out what the whole bill would come to, and becomes a row in state 'sent' with an expiry. From
 * there it is sent to the customer, approved at once by the shop, or left for the approve and
 * resend routes, which take it only while it is waiting. Line changes happen in approveEstimate,
 * which works from the stored row and not from a new request.
 */
import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { sizedName } from '@meradin/domain/catalog/localizedName';
import { addAmounts } from '@meradin/domain/money/amounts';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import { EventId } from '@meradin/wire/fields';
import { MadeEstimate, NewEstimate, ResentEstimate } from '@meradin/wire/titipan/titipan';
import Type from 'typebox';
import { changeOrder } from '../bills/announce.ts';
import { grossOf, standingLines } from '../bills/lines.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders } from '../bills/rows.ts';
import { openTotals, priceBill } from '../bills/workedOut.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import type { TakeBack } from '../core/customerWriter.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import { refuse } from '../core/refusal.ts';
import { refuseTooLarge } from '../core/refuseTooLarge.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { messageLocale } from '../customers/tellCustomer.ts';
import { outlets } from '../outlet/outlets.ts';
import { shopNameOf } from '../outlet/shopNameOf.ts';
import { newReceiptToken } from '../payment/receiptLinks.ts';
import { permit } from '../session/approvals.ts';
import { type AgreedWork, agreedWork, withAgreed } from './agreedWork.ts';
import { estimateOf, estimateState, type TitipanEstimateRow, titipanEstimates } from './estimateRows.ts';
import { ESTIMATE_TEXTS } from './estimateTexts.ts';
import { withMadeGood } from './reprice.ts';
import { changeState, type TitipanStateRow } from './rows.ts';
import { finishLines, goodsToChange } from './titipanChanges.ts';
import { pricedAnew, putOn, takeOff, withPeople } from './work.ts';
import { workAnew } from './workAnew.ts';

const VALID_DAYS = 3;
const DAY_MS = 86_400_000;

export const titipanEstimateRoutes = resource('titipan_estimates', (route) => {
  const who = { asks: 'titipan.order.reprice' } as const;
  // estimateOf needs the server address to build the customer's link, and the moment to tell
  // whether the estimate has run out.
  const about = ({ settings, now }: BusinessCall) => ({ serverUrl: settings.url, now });

  route.post(
    '/v1/titipan/:order_id/estimates',
    { who, body: NewEstimate, answer: MadeEstimate },
    (call): MadeEstimate => {
      const { db, body, now, user } = call;
      const { order, state } = goodsToChange(call, call.params.order_id, undefined);
      permit(call, { capability: 'titipan.order.reprice', subject: order.id }, 'capability_denied');
      const last = db.list(titipanEstimates, { order_id: order.id }).at(-1);
      // Has to come before the comparison below, because priced writes the present unit prices
      // into the work. If one of them has moved since the last estimate, the same request no
      // longer matches and a new estimate is made.
      const asked = priced(db, order, agreedWork(db, order, body), state.compensation_minor);
      const isWaiting = last && estimateState(last, now) === 'sent';
      // One that was refused or has run out blocks nobody.
      if (last && (isWaiting || last.state === 'approved') && isSame(last, asked)) {
        return { created: false, estimate: estimateOf(last, about(call)), whatsapp: 'none' };
      }
      // Nobody agrees any more to what was mistyped.
      if (isWaiting) db.update(titipanEstimates, last.id, { state: 'replaced' });
      // Three days are 259,200,000 ms, so an estimate made on Monday at 08:00 UTC runs out on
      // Thursday at 08:00 UTC.
      const made = db.insert(titipanEstimates, {
        order_id: order.id,
        link_token: newReceiptToken(),
        state: 'sent',
        ...asked,
        expires_at: new Date(Date.parse(now) + VALID_DAYS * DAY_MS).toISOString(),
        sent_count: 0,
        last_sent_at: now,
        created_at: now,
        author_user_id: user.id,
      });
      // The row is stored first, since the message carries its link and takeBack finds it by id.
      // The count goes from 0 to 1 only when a message was queued, so that takeBack can lower it
      // again.
      const sent = body.how === 'send' ? send(call, order, state, made) : NOT_SENT;
      const told =
        sent.whatsapp === 'queued' ? db.update(titipanEstimates, made.id, { sent_count: 1 }) : made;
      const estimate =
        body.how === 'shop' ? approveEstimate(call, { order, state, estimate: made }, user.id) : told;
      changeOrder(call, order);
      return { created: true, estimate: estimateOf(estimate, about(call)), ...sent };
    },
  );

  const path = '/v1/titipan/:order_id/estimates/:estimate_id';
  // Shared gate of approve and resend. An estimate that belongs to another order is refused just
  // like one that is answered, replaced or expired.
  const waiting = (call: BusinessCall & { params: { order_id: string; estimate_id: string } }) => {
    const { db, params, now } = call;
    const goods = goodsToChange(call, params.order_id, undefined);
    const estimate = db.get(titipanEstimates, params.estimate_id);
    const isWaiting = estimate.order_id === goods.order.id && estimateState(estimate, now) === 'sent';
    return isWaiting ? { ...goods, estimate } : refuse(422, 'estimate_not_waiting');
  };

  route.post(`${path}/approve`, { who: { canWithPin: 'sales.order.create' } }, (call) => {
    // The same press again, whose answer got lost, or the customer was faster.
    const known = call.db.find(titipanEstimates, call.params.estimate_id);
    // Has to stand before waiting(), which would refuse an approved estimate with 422. One
    // approved under a different order falls through and is refused there.
    if (known?.state === 'approved' && known.order_id === call.params.order_id) return;
    approveEstimate(call, waiting(call), call.user.id);
  });

  route.post(
    `${path}/resend`,
    {
      who: { canWithPin: 'sales.order.create' },
      body: Type.Object({ client_event_id: EventId }),
      answer: ResentEstimate,
    },
    (call) => {
      const { db, now } = call;
      const { order, state, estimate } = waiting(call);
      // Gets the row as read before the update below, so that takeBack still knows the earlier
      // last_sent_at.
      const outcome = send(call, order, state, estimate);
      const sent = db.update(titipanEstimates, estimate.id, {
        sent_count: estimate.sent_count + 1,
        last_sent_at: now,
      });
      changeOrder(call, order);
      return { ...outcome, estimate: estimateOf(sent, about(call)) };
    },
  );
});

type Answering = Pick<BusinessCall, 'db' | 'now' | 'publish' | 'isFromQueue' | 'user'>;

/** From now on that is the price of the work that it names. What has joined the order meanwhile stays. */
export function approveEstimate(
  call: Answering,
  { order, state, estimate }: { order: OrderRow; state: TitipanStateRow; estimate: TitipanEstimateRow },
  by?: string,
): TitipanEstimateRow {
  const { db, now } = call;
  // The cast lets helpers written for a full call take one of which only the fields in Answering
  // are promised. A helper that comes to need another field needs it added there too.
  const whole = call as BusinessCall;
  // Read before anything is taken off, so that withPeople gets the lines as they stood when the
  // customer agreed to the change.
  const before = standingLines(db, order.id);
  const { gone, changed, added } = withAgreed(db, order, estimate, estimate.created_at);
  for (const line of gone) takeOff(whole, order, line, { cancel_approval: 'estimate_approved' });
  for (const { id, unit_price_minor } of changed)
    pricedAnew(whole, order, db.get(orderItems, id), unit_price_minor);
  putOn(whole, order, withPeople(db, added, before), estimate.id);
  finishLines(whole, order, state);
  changeState(db, state, now, workAnew(db, state, added, now, true));
  changeOrder(call, order);
  return db.update(titipanEstimates, estimate.id, { state: 'approved', approved_by_user_id: by });
}

/**
 * Compares texts, so the order of entries and of properties counts. Totals and expiry are left
 * out: they may differ for the same work.
 */
const isSame = (last: AgreedWork, asked: AgreedWork): boolean => {
  const textOf = ({ work, replaces, repriced }: AgreedWork) => JSON.stringify([work, replaces, repriced]);
  return textOf(last) === textOf(asked);
};

const costOf = (line: OrderItemRow): number => grossOf(line) - (line.engine_line_discount_gross ?? 0);

function priced(db: Db, order: OrderRow, asked: AgreedWork, madeGood: number) {
  const { stays, added } = withAgreed(db, order, asked);
  // One draft for each piece of asked work and in the same order, because the result below pairs
  // work and drafts by position. The made-up ids keep unsaved lines apart while the bill is worked
  // out. A line with measured grams is refused.
  const drafts = added.map((line, at) => {
    if (line.measured_grams) refuse(422, 'titipan_edit_invalid', { details: { reason: 'weight' } });
    return {
      ...line,
      id: `draft ${at}`,
      name: line.open_name,
      batch_sent_at: order.opened_at,
    } as OrderItemRow;
  });
  const lines = [...stays, ...drafts];
  const bill = priceBill(db, order, lines);
  // Totals with nothing taken off the whole order. They serve as the yardstick for what openTotals
  // takes off further down.
  const whole = computeCartTotals(bill.facts, bill.context, {});
  refuseTooLarge(whole.totalRounded);
  const now = { ...order, ...withMadeGood(order, madeGood) };
  const { total, totalRounded: total_minor, ...sums } = openTotals(db, now, lines, bill);
  const listed = addAmounts(lines.map(costOf));
  const service = sums.serviceCharge;
  // Where prices hold their taxes, so does what is taken off them.
  const holdsTax = whole.total === listed + whole.serviceCharge;
  // With tax inside the prices, listed 100,000 plus service 5,000 and a total of 95,000 give
  // 10,000 off. Otherwise it is the discount beyond what the lines have off by themselves.
  const off = holdsTax ? listed + service - total : sums.discount - whole.discount;
  // Tax is the remainder, so that listed plus these charges comes to total_minor exactly. Listed
  // 100,000, off 10,000, no service and a total of 99,900 leave 9,900 tax; rounding to 100,000
  // adds 100. Zero amounts are dropped.
  const charges = [
    { kind: 'off' as const, amount: -off },
    { kind: 'service' as const, amount: service },
    { kind: 'tax' as const, amount: total - (listed - off + service) },
    { kind: 'rounding' as const, amount: total_minor - total },
  ].filter(({ amount }) => amount !== 0);
  return {
    ...asked,
    total_minor,
    charges,
    // Whatever the catalog says by the time of the answer.
    work: asked.work.map((each, at) => ({ ...each, price_minor: drafts[at]!.unit_price_minor })),
    shown: lines.map((line) => {
      const item = db.find(items, line.item_id);
      const size = db.find(itemVariants, line.item_variant_id);
      const name = item && sizedName(item.name_localized, size?.name_localized, 'id-ID');
      return { name: name || line.name, quantity: line.quantity, amount: costOf(line) };
    }),
  };
}

const NOT_SENT = { whatsapp: 'none' } as const;

function send(
  { db, writeToCustomer, settings, now, senderOf, tenantId }: BusinessCall,
  order: OrderRow,
  { customer_phone: to, nota_number }: TitipanStateRow,
  estimate: TitipanEstimateRow,
): Pick<ResentEstimate, 'whatsapp' | 'is_kept'> {
  if (!to) return NOT_SENT;
  const outlet = db.get(outlets, order.outlet_id);
  const text = ESTIMATE_TEXTS[messageLocale(outlet)];
  const { keeps, opensLinks } = senderOf(tenantId);
  const { url } = estimateOf(estimate, { serverUrl: settings.url, now });
  const message = text.message({
    name: lineWithoutLinks(order.customer_name ?? '', 60),
    shop: shopNameOf(db, outlet),
    url: opensLinks ? url : null,
    nota: shortNota(nota_number),
    total: formatIDR(estimate.total_minor),
  });
  // Reads the row afresh, since it may have been sent again meanwhile. Sent at 10:00 and 12:00,
  // with the second message taken back, the count goes from 2 to 1 and the time back to 10:00. Had
  // a third gone out at 13:00, that time would stay.
  const takeBack: TakeBack = (later) => {
    const { sent_count, last_sent_at } = later.db.get(titipanEstimates, estimate.id);
    // One that was sent after it may have arrived.
    const before = last_sent_at === now ? estimate.last_sent_at : last_sent_at;
    later.db.update(titipanEstimates, estimate.id, { sent_count: sent_count - 1, last_sent_at: before });
    changeOrder({ ...later, now }, later.db.get(orders, order.id));
  };
  if (!writeToCustomer(to, message, takeBack)) return NOT_SENT;
  return { whatsapp: 'queued', ...(keeps && { is_kept: true }) };
}
