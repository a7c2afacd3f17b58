/*
 * Changes packages that customers hold: balances brought in by hand, more time, another owner,
 * money back, removal and settled overdraws. Extending, transferring, refunding and removing start
 * at changeable, which finds the lot, asks for permission and insists that it is active. Transfers
 * and refunds write their ledger rows from the lot as it was read and empty it afterwards. Apart
 * from refunds and settled overdraws, the routes answer with the lot as it then stands.
 */
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import {
  ExtendLot,
  LotAnswer,
  LotRefund,
  OpeningLot,
  OwnLot,
  RefundLot,
  RemoveLot,
  ResolveOverdraw,
  TransferLot,
} from '@meradin/wire/packs/packages';
import { orderItems, orders } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { ownSale } from '../customers/ownSale.ts';
import { customers } from '../customers/rows.ts';
import { businessDate, endOfDay } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { permit } from '../session/approvals.ts';
import { drawerOf } from '../transactions/returnMoney.ts';
import { isExpired, lotsShown, newContents, valueLeft, withLeft } from './lots.ts';
import { moneyLeft, refundSale } from './refundSale.ts';
import { addLot, changeLot, type LotRow, paketLedger, paketLots, paketMatters } from './rows.ts';
import { endLot } from './sellPackages.ts';
import { settleMatter } from './useSession.ts';

const tells = 'members_changed';
const answer = LotAnswer;

/** What staff does with a package that somebody has: more time, another owner, money back. */
export const lotRoutes = resource('package_lots', (route) => {
  route.post(
    '/v1/packages/opening',
    { who: { asks: 'paket.lot.opening' }, body: OpeningLot, answer, tells },
    (call) => {
      const { db, body, now } = call;
      // There is no lot yet to ask permission for, so the customer is the subject.
      permit(call, { capability: 'paket.lot.opening', subject: body.customer_id });
      db.get(outlets, body.outlet_id);
      const item = db.get(items, body.item_id);
      if (!item.paket) return refuse(422, 'not_a_package');
      const { rules } = item.paket;
      const left = new Map(body.contents.map(({ item_id, sessions_left }) => [item_id, sessions_left]));
      // Sessions are matched by item. A content that the body does not name starts with 0, and an
      // entry for an item outside the package has no effect.
      const contents = newContents(item.paket.contents, 0).map((content) =>
        withLeft(content, left.get(content.content_item_id) ?? 0, 0),
      );
      // A rule on add-ons that was never set counts as charged; only an explicit false turns it
      // off. Without an end date the lot stores null, which the extend route reads as never
      // ending.
      const lot = addLot(db, {
        customer_id: db.get(customers, body.customer_id).id,
        outlet_id: body.outlet_id,
        package_item_id: item.id,
        package_name: Object.values(item.name_localized)[0] ?? '',
        kind: 'opening',
        status: 'active',
        rules,
        contents,
        sold_at: now,
        addons_charged: rules.addons_charged !== false,
        expires_at: body.expires_at ?? null,
      });
      const sessions = contents.reduce((sum, { sessions_left }) => sum + sessions_left, 0);
      note(call, lot, 'opening', { sessions });
      return answerFor(call, lot);
    },
  );

  route.post(
    '/v1/packages/:lot_id/extend',
    { who: { asks: 'paket.lot.extend' }, body: ExtendLot, answer, tells },
    (call) => {
      const { db, body } = call;
      const { lot } = changeable(call, 'paket.lot.extend');
      if (!lot.expires_at) return refuse(422, 'paket_never_ends');
      const outlet = db.get(outlets, lot.outlet_id);
      // The time asked for is turned into its business date at the lot's outlet and then into the
      // end of that day, so any hour within one business day gives the same result.
      const expires_at = endOfDay(outlet, businessDate(outlet, body.expires_at));
      // Compared after that step: if the lot already ends with that day, asking for the same day
      // again comes out equal and is refused.
      if (expires_at <= lot.expires_at) refuse(422, 'paket_extend_shorter');
      note(call, lot, 'extend', { reason: body.reason });
      return answerFor(call, changeLot(db, lot.id, { expires_at }));
    },
  );

  route.post(
    '/v1/packages/:lot_id/transfer',
    { who: { asks: 'paket.lot.transfer' }, body: TransferLot, answer, tells },
    (call) => {
      const { db, body, now } = call;
      const { lot } = changeable(call, 'paket.lot.transfer');
      const { id: customer_id } = db.get(customers, body.to_customer_id);
      if (lot.rules.transfer !== 'manager_pin') refuse(422, 'paket_transfer_not_allowed');
      refuseUnsettled(call, lot);
      if (isExpired(db, lot, now)) refuse(422, 'paket_expired');
      if (lot.customer_id === customer_id) refuse(422, 'paket_transfer_same');
      // The new lot gets its own id and seq. All the rest goes along, the end date, rules and
      // contents included, so a transfer wins no time.
      const { id: _id, seq: _seq, ...rest } = lot;
      const [sessions, value] = [sessionsLeft(lot), valueLeft(lot)];
      const { reason } = body;
      // As its kind is no longer 'purchase', the refund route will turn the new lot down, although
      // it still carries the order.
      const made = addLot(db, { ...rest, kind: 'transfer', customer_id, sold_at: now });
      // The two rows mirror each other and name each other's customer. With 6 sessions worth
      // 300,000 left, the new lot is noted with 6 and 300,000 and the old one with the same
      // figures below zero, so together they add up to nothing.
      note(call, made, 'transfer_in', { sessions, value, reason, other: lot.customer_id });
      note(call, lot, 'transfer_out', { sessions: -sessions, value: -value, reason, other: customer_id });
      // The new status makes changeable refuse the old lot from now on.
      changeLot(db, lot.id, { status: 'transferred_out', contents: emptied(lot) });
      return answerFor(call, made);
    },
  );

  route.post(
    '/v1/packages/:lot_id/refund',
    { who: { asks: 'paket.lot.refund' }, body: RefundLot, answer: LotRefund, tells },
    (call) => {
      const { db, body, now } = call;
      const { lot, approval } = changeable(call, 'paket.lot.refund');
      // Money goes back only for a lot that was bought and still knows its order. Balances brought
      // in by hand and transferred lots are refused, as are packages whose rule is 'none'.
      if (lot.kind !== 'purchase' || !lot.order_id || lot.rules.refund === 'none') {
        return refuse(422, 'paket_refund_not_allowed');
      }
      refuseUnsettled(call, lot);
      const here = drawerOf(db, body);
      if (isExpired(db, lot, now, here)) refuse(422, 'paket_expired');
      const lineId = lot.order_item_id!;
      // The fee is split off because refundSale takes only the other amounts; it returns to the
      // caller as fee_minor.
      const { fee, ...back } = moneyLeft(db, lot, db.get(orderItems, lineId));
      const given = refundSale(call, db.get(orders, lot.order_id), {
        ...back,
        drawerOf: here,
        lineId,
        reason: body.reason,
        approval,
      });
      // Below zero, as value leaves the lot. It is taken from the contents as they were read,
      // before the lot is emptied.
      const value = -valueLeft(lot);
      note(call, lot, 'refund', { sessions: -sessionsLeft(lot), value, reason: body.reason });
      changeLot(db, lot.id, { status: 'refunded', contents: emptied(lot) });
      return { ...given, fee_minor: fee };
    },
  );

  route.post(
    '/v1/packages/:lot_id/remove',
    { who: { asks: 'paket.lot.opening' }, body: RemoveLot, answer, tells },
    (call) => {
      const { lot } = changeable(call, 'paket.lot.opening');
      // What was sold here is given back for money.
      if (lot.kind !== 'opening') refuse(422, 'paket_sold');
      endLot(call, lot);
      // Read again, because the lot in hand dates from before endLot.
      return answerFor(call, call.db.get(paketLots, lot.id));
    },
  );

  route.post(
    '/v1/packages/:lot_id/owner',
    { who: { can: 'sales.order.create' }, body: OwnLot, answer, tells },
    (call) => {
      const { db, body, params } = call;
      const lot = db.get(paketLots, params.lot_id);
      const { id: customer_id } = db.get(customers, body.customer_id);
      // A lot without an owner takes the one named, and naming the same customer again passes, so
      // the request can be repeated. Moving it to somebody else is left to the transfer route,
      // with its approval and rules.
      if (lot.customer_id && lot.customer_id !== customer_id) refuse(422, 'paket_owned');
      ownSale(call, lot.order_id, customer_id);
      return answerFor(call, changeLot(db, lot.id, { customer_id }));
    },
  );

  route.post(
    '/v1/packages/overdraws/:overdraw_id/resolve',
    { who: { asks: 'paket.lot.adjust' }, body: ResolveOverdraw, tells },
    (call) => {
      const { db, body, params, now } = call;
      const matter = db.get(paketMatters, params.overdraw_id);
      permit(call, { capability: 'paket.lot.adjust', subject: matter.id });
      // Once settled, the matter no longer holds up a transfer or refund in refuseUnsettled.
      settleMatter(db, matter.id, { at: now, reason: body.reason });
    },
  );
});

/**
 * An overdrawn content counts as 0 and does not eat into the others: 3 and -1 left give 3, not 2.
 */
const sessionsLeft = ({ contents }: LotRow) =>
  contents.reduce((sum, { sessions_left }) => sum + Math.max(0, sessions_left), 0);
const emptied = ({ contents }: LotRow) => contents.map((content) => withLeft(content, 0, 0));

/**
 * Permission is asked before the status is looked at, so a caller without it learns nothing of how
 * the lot ended. The approval is handed back because a refund passes it on to the sale.
 */
function changeable(call: BusinessCall & { params: { lot_id: string } }, capability: CapabilityKey) {
  const lot = call.db.get(paketLots, call.params.lot_id);
  const approval = permit(call, { capability, subject: lot.id });
  return lot.status === 'active' ? { lot, approval } : refuse(422, 'paket_ended', { status: lot.status });
}

/**
 * One open matter is enough to refuse, since what is left on the lot is still in question until it
 * is settled.
 */
function refuseUnsettled({ db }: BusinessCall, { id: lot_id }: LotRow): void {
  if (db.first(paketMatters, { lot_id, settled_at: null })) refuse(422, 'paket_overdrawn');
}

/**
 * The caller gives the sign: below zero for what leaves the lot. Extending passes no figures and
 * so records zeros, as only the end date moves.
 */
function note(
  { db, now, user }: BusinessCall,
  lot: LotRow,
  kind: 'opening' | 'extend' | 'transfer_in' | 'transfer_out' | 'refund',
  {
    sessions = 0,
    value = 0,
    reason = '',
    other = null,
  }: { sessions?: number; value?: number; reason?: string; other?: string | null },
): void {
  db.insert(paketLedger, {
    lot_id: lot.id,
    kind,
    sessions,
    value_minor: value,
    reason,
    at: now,
    user_id: user.id,
    other_customer_id: other,
  });
}

/**
 * lotsShown takes a list, so the lot goes in alone and the first entry is its answer.
 */
const answerFor = ({ db, now }: BusinessCall, lot: LotRow): LotAnswer => ({
  lot: lotsShown(db, [lot], now)[0]!,
});
