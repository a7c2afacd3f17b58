/*
 * Changes an order after its goods were taken in: its lines, weights, prices, bags, day or name,
 * and the money that is off for a problem or put back. Open orders pass goodsToChange, which
 * refuses a till that shows an old state, and agreed settles whose consent is needed. Changed
 * lines then go through finishLines and changed cuts through compensate, and both let repriced
 * work out the total from the sum of all cuts. Order and state are read once at the start, so a
 * step that needs what was written since has to read the row again.
 */
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { addAmounts } from '@meradin/domain/money/amounts';
import { EditTitipan, ReportIssue, RepricedTitipan, TakeCutBack } from '@meradin/wire/titipan/titipan';
import { changeOrder } from '../bills/announce.ts';
import { grossOf, quantityText, standingLines } from '../bills/lines.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { refuseTooLarge } from '../core/refuseTooLarge.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import type { Change } from '../core/store/table.ts';
import { type GivenApproval, permit } from '../session/approvals.ts';
import { isHere } from './isHere.ts';
import { assignWork, chargedGrams, isNobodys, numberTold, titipanOrder } from './openTitipan.ts';
import { outrunEstimate } from './outrunEstimate.ts';
import { repriced } from './reprice.ts';
import {
  changeState,
  OPEN_STATES,
  stateOf,
  type TitipanStateRow,
  titipanIssues,
  titipanStates,
} from './rows.ts';
import { startWork } from './startWork.ts';
import { titipanRows } from './titipanRows.ts';
import {
  type NewWork,
  pricedAnew,
  putOn,
  renet,
  resized,
  reweighed,
  takeOff,
  withParts,
  withPeople,
  workLine,
} from './work.ts';
import { workAnew } from './workAnew.ts';

const NOT_COME = { goods_ready_qty: null, goods_ready_at: null, status: 'received' } as const;
const DAY_MS = 86_400_000;
const MOST_DAYS = 365;

/** What becomes different after goods were taken in: other weights, more things, and what went wrong. */
export const titipanChangeRoutes = resource('titipan_changes', (route) => {
  // Who takes goods in may put their day off and find damage; only another price needs somebody's word.
  const who = { asks: ['sales.order.create', 'titipan.order.reprice'] satisfies CapabilityKey[] };

  route.post('/v1/titipan/:order_id/edit', { who, body: EditTitipan, answer: RepricedTitipan }, (call) => {
    const { db, body } = call;
    const { order, state } = goodsToChange(call, call.params.order_id, body.made_on);
    const { added = [], removed_line_ids: named = [], reweighed: weights = [], reason } = body;
    const { repriced: prices = [] } = body;
    const changesLines = added.length + named.length + weights.length + prices.length > 0;
    const standing = standingLines(db, order.id);
    // Only a single removed line can be the one that another size replaces. With several it would
    // be unclear which, so this stays undefined.
    const before = named.length === 1 ? standing.find(({ id }) => id === named[0]) : undefined;
    // Looks only among the lines that still stand. A line that was cancelled before, say by a
    // reweighing, is refused like an unknown one.
    const lineOf = (id: string) =>
      standing.find((line) => line.id === id) ??
      refuse(422, 'titipan_edit_invalid', { details: { reason: 'line' } });
    // A set takes its parts along, so this list may be longer than what was named. The checks
    // below count the longer one.
    const removed = withParts(
      standing,
      named.map((id) => lineOf(id).id),
    );
    // Reweighed lines come first, one for each weight, and added ones after them. The slice
    // further down relies on this order.
    const lines = [
      ...weights.map(({ line_id, bag_grams }) => reweighed(db, lineOf(line_id), bag_grams)),
      ...added.map((work) => {
        // In a preorder, one line off and one of the same item on is a change of size or number
        // and starts from the old line. Anything else is new work and marked as later.
        const line = order.titipan === 'preorder' && added.length === 1 ? before : undefined;
        return line?.item_id === work.item_id
          ? resized(db, line, work)
          : { ...workLine(db, work), is_later: true };
      }),
    ];
    // Another size of the same shirt, for the same money, which the catalog says and not the till.
    const isSwap =
      order.titipan === 'preorder' &&
      prices.length === 0 &&
      added.every(({ price_minor }) => price_minor === undefined) &&
      addAmounts(lines.map(({ line_total }) => line_total)) ===
        addAmounts(removed.map((id) => grossOf(lineOf(id))));
    // In a preorder a shirt of 90,000 goes for another size at 90,000 without anybody's word. At
    // 95,000 it needs one, and so does a swap with a typed price.
    const changesPrice = changesLines && !isSwap;
    const approval = agreed(call, order, changesPrice);
    // A price typed above the one a customer is being asked for ends that question: with 35,000
    // asked and 60,000 typed the estimate expires.
    outrunEstimate(call, order, body, lineOf);
    const by = { cancel_reason: reason, cancel_approved_by_user_id: approval?.approver.id ?? null };
    // A reweighed line isn't among the removed ones. It goes off here and its successor comes on
    // with the added lines, so both weights stay in the store.
    for (const { line_id } of weights) {
      takeOff(call, order, lineOf(line_id), { ...by, cancel_approval: 'titipan_reweighed' });
    }
    const isResized = before !== undefined && lines.some(({ item_id }) => item_id === before.item_id);
    for (const id of removed) {
      takeOff(call, order, lineOf(id), { ...by, ...(isResized && { cancel_approval: 'resized' }) });
    }
    // Reweighing the last line passes, because its successor is in lines.
    if (removed.length === standing.length && lines.length === 0) {
      refuse(422, 'titipan_edit_invalid', { details: { reason: 'empty' } });
    }
    for (const { line_id, price_minor, note } of prices)
      pricedAnew(call, order, lineOf(line_id), price_minor, note);
    // standing was read before anything was taken off, so the people of the lines that have just
    // gone can still be found in it.
    putOn(call, order, withPeople(db, lines, standing), body.client_event_id);
    // An edit of only bags, day or name keeps the total instead of working it out anew.
    const total = changesLines ? finishLines(call, order, state) : order.grand_total;
    // A later spread wins, so a day that was typed replaces any ready_at that the work gave. The
    // slice cuts off the reweighed lines: a bag that is weighed again is no new work.
    changeState(db, state, call.now, {
      ...(body.bags && { bags: bagsNow(state, body.bags) }),
      ...(order.titipan === 'preorder'
        ? added.length + removed.length > 0 && cameOf(state, before, lines, call.now)
        : workAnew(db, state, lines.slice(weights.length), call.now)),
      // A new day is a promise: it can be had after all.
      ...(body.ready_at && { ready_at: promised(call, body.ready_at), unavailable_at: null }),
    });
    // order still has the total from before the edit, which gives the difference: 80,000 after
    // 72,800 is noted as 7,200.
    if (changesPrice) noteRepriced(call, order, { total, approval, reason });
    if (body.customer_name || body.customer_phone !== undefined) nameAnew(call, order, state);
    // Read again, because order is the row from before the lines and the name changed.
    changeOrder(call, db.get(orders, order.id));
    return { grand_total_minor: total };
  });

  route.post(
    '/v1/titipan/:order_id/issues/:issue_id/take-back',
    { who, body: TakeCutBack, answer: RepricedTitipan },
    (call) => ({ grand_total_minor: takeCutBack(call) }),
  );

  route.post(
    '/v1/titipan/:order_id/issues',
    {
      who,
      body: ReportIssue,
      answer: RepricedTitipan,
    },
    (call) => {
      const { db, body, now, user } = call;
      const { kind, compensation_minor } = body;
      // Most notice at home that a piece is missing. What was paid by then goes back as a refund.
      const fetched = compensation_minor === 0 ? wasFetched(db, call.params.order_id) : null;
      const { order, state } = fetched ?? goodsToChange(call, call.params.order_id, body.made_on);
      // Cuts add up over the problems of an order: 20,000 from before and 5,000 now make 25,000.
      // This sum is checked and priced, not the new part alone.
      const compensation = state.compensation_minor + compensation_minor;
      refuseTooLarge(compensation);
      const approval = agreed(call, order, compensation_minor > 0);
      db.insert(titipanIssues, {
        order_id: order.id,
        kind,
        note: body.note.trim(),
        compensation_minor,
        created_at: now,
        actor_user_id: user.id,
        approved_by_user_id: approval?.approver.id,
      });
      // A collected order keeps its state and its total; only the issue is new.
      if (fetched) {
        changeOrder(call, order);
        return { grand_total_minor: order.grand_total };
      }
      return { grand_total_minor: compensate(call, order, state, compensation) };
    },
  );
});

/** Whoever takes goods in may change them; only another price needs somebody's word. */
function agreed(call: BusinessCall, order: OrderRow, changesPrice: boolean): GivenApproval | null {
  // Answers the approval, so that callers can record who gave it, or null where the right to take
  // goods in was enough.
  if (changesPrice) {
    return permit(call, { capability: 'titipan.order.reprice', subject: order.id });
  }
  return call.can('sales.order.create') ? null : refuse(403, 'capability_denied');
}

function noteRepriced(
  { db, user }: BusinessCall,
  { id, grand_total }: OrderRow,
  { total, approval, reason = '' }: { total: number; approval: GivenApproval | null; reason?: string },
): void {
  recordAudit(db, {
    event_type: 'titipan_repriced',
    order_id: id,
    actor_user_id: user.id,
    approver_user_id: approval?.approver.id,
    payload_summary: reason,
    details: { amount: total - grand_total },
  });
}

/** So much is off by now for what went wrong. Answers what the order costs. */
function compensate(
  call: BusinessCall,
  order: OrderRow,
  state: TitipanStateRow,
  compensation_minor: number,
): number {
  // The new sum is handed in, because state still has the old one. 72,800 with 20,000 off answers
  // 52,800.
  const changed = repriced(call.db, order, compensation_minor);
  changeState(call.db, state, call.now, { compensation_minor });
  changeOrder(call, changed);
  return changed.grand_total;
}

/** Whose goods they are, and where they are told of them. What was ordered in one go is one person's. */
function nameAnew(
  call: BusinessCall & { body: EditTitipan },
  { customer_name: before }: OrderRow,
  { id, visit_id }: TitipanStateRow,
): void {
  const { db, now, body } = call;
  // A blank name counts as none and keeps the one before.
  const customer_name = body.customer_name?.trim() || before;
  const visit = visit_id ? db.list(titipanStates, { visit_id, status: OPEN_STATES }) : [];
  // The visit can list this order as well, and the set changes it only once. Its own id comes
  // first, so that it is changed even without a visit.
  for (const each of new Set([id, ...visit.map((state) => state.id)])) {
    const customer_phone = numberTold(body.customer_phone);
    // The edit has already written to this state, so the row is read anew. Without a number in the
    // body the old one stays.
    if (body.customer_phone !== undefined)
      changeState(db, db.get(titipanStates, each), now, { customer_phone });
    changeOrder(call, db.get(orders, each), { customer_name });
  }
}

/** A cut that was mistyped is none; the next one is typed anew. */
function takeCutBack(
  call: BusinessCall & { body: TakeCutBack; params: { order_id: string; issue_id: string } },
): number {
  const { db, body, params } = call;
  const { order, state } = goodsToChange(call, params.order_id, body.made_on);
  const issue = db.get(titipanIssues, params.issue_id);
  // The issue is found by its own id alone. Without this check a cut from one order could be put
  // back on another.
  if (issue.order_id !== order.id) refuse(422, 'titipan_edit_invalid', { details: { reason: 'issue' } });
  const approval = agreed(call, order, true);
  // A second press ends here, without another sum and without another entry in the audit.
  if (issue.compensation_minor === 0) return order.grand_total;
  // Only the money becomes 0. Kind and note stay on record.
  db.update(titipanIssues, issue.id, { compensation_minor: 0 });
  // Only this issue's part goes: of 20,000 and 5,000, taking back the first leaves 5,000 off.
  const compensation = Math.max(0, state.compensation_minor - issue.compensation_minor);
  const total = compensate(call, order, state, compensation);
  noteRepriced(call, order, { total, approval });
  return total;
}

function wasFetched(db: Db, orderId: string): { order: OrderRow; state: TitipanStateRow } | null {
  const order = titipanOrder(db, orderId);
  const state = stateOf(db, order);
  return state.status === 'collected' ? { order, state } : null;
}

/** Another size hasn't come yet. Of the same one, what is here stays the customer's. */
function cameOf(
  { goods_ready_qty, goods_ready_at }: TitipanStateRow,
  before: OrderItemRow | undefined,
  [goods, ...more]: readonly NewWork[],
  now: string,
): Change<TitipanStateRow> {
  // The goods count as the same only if one new line takes the place of the old one, in the same
  // variant.
  if (!goods || more.length > 0 || goods.item_variant_id !== before?.item_variant_id) return NOT_COME;
  // If 3 are here, a change to 2 keeps 2 and the order is ready. A change to 5 keeps 3, and the
  // order waits for the rest.
  const came = Math.min(goods.quantity, Number(goods_ready_qty ?? 0));
  if (came === 0) return NOT_COME;
  // NOT_COME empties the quantity as well, so goods_ready_qty has to come after the spread.
  return {
    ...(came === goods.quantity ? { status: 'ready', goods_ready_at: goods_ready_at ?? now } : NOT_COME),
    goods_ready_qty: quantityText(came),
  };
}

/** Goods that are still here, as the person saw them. A newer change of somebody else has to be looked at first. */
export function goodsToChange(
  { db, settings, now }: BusinessCall,
  orderId: string,
  madeOn: string | undefined,
): { order: OrderRow; state: TitipanStateRow } {
  const order = titipanOrder(db, orderId);
  const state = stateOf(db, order);
  if (!isHere(order, state)) refuse(422, 'titipan_not_open', { details: { status: state.status } });
  // Without madeOn this isn't asked. The refusal brings the present row along, so that the till
  // can show it at once.
  if (madeOn && madeOn !== state.updated_at) {
    refuse(409, 'titipan_changed', {
      titipan: titipanRows(db, [state], { serverUrl: settings.url, now })[0],
    });
  }
  return { order, state };
}

/** After other lines: what they weigh, cost and use up. Answers the new total. */
export function finishLines(call: BusinessCall, order: OrderRow, state: TitipanStateRow): number {
  const { db } = call;
  const added = db.list(orderItems, { order_id: order.id, kitchen_state: 'held' });
  for (const line of added) {
    // A bag of 1,000 grams may be charged as 3,000. This is written before renet and repriced,
    // which are handed the order and not its lines.
    const charged = chargedGrams(db, line);
    if (charged) db.update(orderItems, line.id, { charged_grams: charged });
  }
  // Whoever works on the order does what is added, too.
  if (state.people?.length) assignWork(db, added.filter(isNobodys), state.people);
  // As long as the order is only received, new lines wait with it. After that they have to join
  // work that is under way.
  if (state.status !== 'received') startWork(call, order);
  renet(db, order);
  // The cuts so far are handed in. Otherwise any added line would bring back the full price.
  const { grand_total } = repriced(db, order, state.compensation_minor);
  refuseTooLarge(grand_total);
  return grand_total;
}

function bagsNow(
  { bags_collected }: TitipanStateRow,
  bags: number,
): Change<TitipanStateRow>['bags'] & number {
  // With 3 bags handed out, 3 is still allowed and 2 is not.
  if (bags < bags_collected) {
    refuse(422, 'titipan_edit_invalid', { details: { reason: 'bags_below_collected' } });
  }
  return bags;
}

function promised({ now }: BusinessCall, readyAt: string): string {
  // Parts of a day count. Twelve hours ago is -0.5 and passes, 36 hours ago is -1.5 and doesn't;
  // ahead, exactly 365 days still pass.
  const days = (Date.parse(readyAt) - Date.parse(now)) / DAY_MS;
  const reason = days > MOST_DAYS ? 'ready_at_too_far' : days < -1 ? 'ready_at_invalid' : null;
  if (reason) refuse(422, 'titipan_edit_invalid', { details: { reason } });
  // Whatever offset the day was sent with, it is kept in UTC and in one form.
  return new Date(readyAt).toISOString();
}
