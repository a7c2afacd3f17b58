/*
 * Lists what has come to an outlet, corrects what was written down for a supplier's delivery, and
 * books goods going back. A delivery's worth isn't kept on its receipt but summed from the ledger
 * moves whose source_id is the receipt's id. So both changing routes write moves first and let the
 * money follow, through correctMoney or settleReturn. Both also take the free stock before they
 * touch a move and hand it to waitAgain at the end. What an answer says about money depends on
 * whether the caller has report.sales.view.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { addAmounts, MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { leftOnBill } from '@meradin/domain/stock/supplierBill';
import {
  type Delivery,
  DeliveryAnswer,
  DeliveryCorrection,
  type DeliveryLine,
  DeliveryList,
  DeliveryQuery,
  DeliveryReturn,
} from '@meradin/wire/stock/deliveries';
import { quantityText } from '../bills/lines.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { recordAudit } from '../core/audit.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { waitAgain } from '../preorder/waitAgain.ts';
import { namesIn } from '../shift/namesIn.ts';
import { allowed } from './allowed.ts';
import {
  billOf,
  cashOf,
  correctMoney,
  type DeliveryWorth,
  owedBills,
  settleReturn,
} from './deliveryMoney.ts';
import { bookMove, type StockMove, stockMoves } from './ledger.ts';
import { freeStock } from './promised.ts';
import { cameOtherwise, purchaseOrders } from './purchaseOrders.ts';
import { refuseStranger, stockReceipts } from './receipts.ts';
import { keepCost, MOST, priceSoldBefore } from './receiveGoods.ts';
import { stockUnitOf } from './recipes/ingredients.ts';
import { changeMove } from './recost.ts';
import { revalue } from './revalue.ts';
import { returnSerials } from './serials.ts';
import { stockTransfers } from './stockTransfers.ts';
import { suppliers } from './suppliers.ts';

const SHOWN = 30;
const who = { canWithPin: 'inventory.adjust' } as const;
const decides = { asks: 'inventory.adjust' } as const;
const PATH = '/v1/inventory/deliveries';

type Receipt = RowOf<typeof stockReceipts>;

/** What suppliers have brought: to look up, to put right where it was mistyped, and to give some of it back. */
export const deliveryRoutes = resource('deliveries', (route) => {
  // Receipts and transfers from other outlets feed one list. Each table is asked for one row more
  // than a page holds, so the merged list has the newest 30 whichever table they come from, and a
  // 31st tells that there is more: 20 receipts and 15 transfers make 35, of which 30 are shown.
  route.get(PATH, { who, query: DeliveryQuery, answer: DeliveryList }, ({ db, query, can }) => {
    const { id: outlet } = db.get(outlets, query.outlet_id);
    // Times are compared as text. Without a cursor the bound is '~', which sorts after the digits,
    // so the first page starts at the newest.
    const found = db.where(
      stockReceipts,
      `outlet_id = :outlet AND received_at < :before ORDER BY received_at DESC LIMIT ${SHOWN + 1}`,
      { outlet, before: query.before ?? '~' },
    );
    const sent = db.where(
      stockTransfers,
      `destination_outlet_id = :outlet AND moved_at < :before ORDER BY moved_at DESC LIMIT ${SHOWN + 1}`,
      { outlet, before: query.before ?? '~' },
    );
    const came = [
      ...found.map((receipt) => ({ at: receipt.received_at, receipt })),
      ...sent.map((transfer) => ({ at: transfer.moved_at, transfer })),
    ].sort((a, b) => (a.at > b.at ? -1 : 1));
    const viewOf = viewsIn(db, can('report.sales.view'));
    return {
      deliveries: came
        .slice(0, SHOWN)
        .map((each) => ('receipt' in each ? viewOf(each.receipt) : sentView(db, each.transfer))),
      has_more: came.length > SHOWN,
    };
  });

  route.post(
    `${PATH}/:delivery_id/correct`,
    { who: decides, body: DeliveryCorrection, answer: DeliveryAnswer },
    (call) => {
      const { db, body, params, can, user, publish, now } = call;
      const receipt = db.get(stockReceipts, params.delivery_id);
      const approver_user_id = allowed(call, receipt.outlet_id);
      const seesCosts = can('report.sales.view');
      const moves = movesOf(db, receipt);
      // Worth and free stock are taken ahead of the loop, because changeMove alters the quantities
      // and costs that they come from.
      const before = worthOf(moves);
      const free = freeStock(db, receipt.outlet_id, sizesOf(moves));
      // If somebody who may not see costs says that the cash was right, the total stays and the
      // price of one gives way: ten at 5_000 rupiah corrected to eight become 50_000 / 8 = 6_250
      // each. That takes an explicit false, and a cash payment equal to the worth of all that
      // came.
      const keepsTotal =
        !seesCosts && body.corrects_cash === false && cashOf(db, receipt)?.amount === before.came;
      for (const { id, quantity, unit_cost_micros } of body.lines) {
        const move = moveOf(db, receipt, id);
        // Sending a cost is enough to be refused, even if it is the one already stored.
        if (unit_cost_micros !== undefined && !seesCosts) refuse(403, 'capability_denied');
        const came = quantity === undefined ? move.quantity : Number(quantity);
        refuseFaulty(db, receipt, move, came);
        const known = unit_cost_micros ?? move.unit_cost_micros;
        // A quantity of zero can't carry the total, so nothing is divided then and the known cost
        // stays.
        const cost = keepsTotal && known && came > 0 ? Math.round((known * move.quantity) / came) : known;
        changeMove(db, id, { quantity: came, unit_cost_micros: cost });
        priceSoldBefore(db, move, {
          was: priceOf(move),
          now: priceOf({ quantity: came, unit_cost_micros: cost }),
        });
        if (receipt.purchase_order_id) {
          // Read ahead of cameOtherwise, because its updated_at is written back afterwards. The
          // order is told the difference: 10 corrected to 8 is -2.
          const order = db.get(purchaseOrders, receipt.purchase_order_id);
          cameOtherwise(db, order.id, move.item_variant_id, came - move.quantity);
          // Another figure doesn't mean that something came today.
          db.update(purchaseOrders, order.id, { updated_at: order.updated_at });
        }
        // Has to come after changeMove: followCost searches the ledger for the last received move
        // with a cost, and would pass over a move that had none until now.
        followCost(db, move, cost);
        revalue(db, move.item_variant_id, now);
      }
      if (body.paid_by) {
        // What was paid here has a record of its own.
        if (!receipt.paid_by) refuse(400, 'invalid_request', { fields: ['paid_by'] });
        refuseStranger(db, body.paid_by);
        db.update(stockReceipts, receipt.id, { paid_by: body.paid_by });
      }
      // Read again, as the loop has changed the moves. If the rounded worth is what it was,
      // correctMoney leaves bill, expense and cash alone.
      const after = worthOf(movesOf(db, receipt));
      correctMoney(call, receipt, { before, after, hasCash: body.corrects_cash });
      recordAudit(db, {
        event_type: 'delivery_corrected',
        outlet_id: receipt.outlet_id,
        actor_user_id: user.id,
        approver_user_id,
        details: { delivery_id: receipt.id, before: before.came, after: after.came },
      });
      publish(receipt.outlet_id, { kind: 'stock_changed' });
      publish(null, { kind: 'catalog_changed' });
      // The receipt is fetched anew, since paid_by may have changed above.
      return {
        delivery: viewsIn(db, seesCosts)(db.get(stockReceipts, receipt.id)),
        ...waitAgain(call, receipt, free),
      };
    },
  );

  route.post(
    `${PATH}/:delivery_id/return`,
    { who: decides, body: DeliveryReturn, answer: DeliveryAnswer },
    (call) => {
      const { db, body, params, can, now, publish } = call;
      const receipt = db.get(stockReceipts, params.delivery_id);
      const { outlet_id } = receipt;
      allowed(call, outlet_id);
      const free = freeStock(db, outlet_id, sizesOf(movesOf(db, receipt)));
      let micros = 0;
      for (const { id, quantity, serials } of body.lines) {
        const move = moveOf(db, receipt, id);
        const back = Number(quantity);
        const { item_variant_id, unit_cost_micros } = move;
        // The moves are read for each line, so what one line gave back counts against the next:
        // with 10 delivered, lines of 6 and 5 for the same move fail at the second, where 4 are
        // left.
        const left = move.quantity - returnedOf(movesOf(db, receipt), move);
        // The margin makes up for floating point: 0.3 - 0.1 comes out slightly below 0.2, and that
        // last 0.2 must still be able to go back.
        if (back <= 0 || back > left + 1e-6) refuse(422, 'return_above_delivery');
        const { tracks_serials } = db.get(items, db.get(itemVariants, item_variant_id).item_id);
        if (tracks_serials) returnSerials(db, { outlet_id, item_variant_id }, serials ?? [], back);
        // Goods leave at the cost they came in at, so that worthOf measures both directions alike.
        // Without a cost, false is spread, which adds no fields.
        const cost = unit_cost_micros !== null && { unit_cost_micros, cost_source: move.cost_source };
        const about = { outlet_id, item_variant_id, at: now, source_id: receipt.id, ...cost };
        bookMove(db, { ...about, kind: 'returned_to_supplier', quantity: -back });
        micros += back * (unit_cost_micros ?? 0);
      }
      const seesCosts = can('report.sales.view');
      // Whoever sees no bill can't say that it becomes smaller.
      const bill = seesCosts ? undefined : billOf(db, receipt);
      // So the choice is made for them: bills are lowered as far as they go and the rest is
      // dropped. With 40_000 owed and 50_000 going back, settleReturn takes off 40_000 and ends
      // there. Had rest been empty, it would refuse and name the sum still owed.
      const onBill = bill && leftOnBill(bill) > 0 && { settles: 'bill' as const, rest: 'nothing' as const };
      // Rounded once over all lines, so that fractions of a rupiah don't pile up line by line.
      settleReturn(call, receipt, { ...body, ...onBill }, Math.round(micros / MICROS_PER_RUPIAH));
      publish(outlet_id, { kind: 'stock_changed' });
      return { delivery: viewsIn(db, seesCosts)(receipt), ...waitAgain(call, receipt, free) };
    },
  );
});

const movesOf = (db: Db, { id: source_id }: Receipt): StockMove[] => db.list(stockMoves, { source_id });

const sizesOf = (moves: readonly StockMove[]) => moves.map(({ item_variant_id }) => item_variant_id);

/**
 * The id comes from the request, so it must be a received move of this very delivery. A return, or
 * a move of another delivery, is answered as not found.
 */
function moveOf(db: Db, receipt: Receipt, id: string): StockMove {
  const move = db.get(stockMoves, id);
  return move.source_id === receipt.id && move.kind === 'received' ? move : refuse(404, 'not_found');
}

/**
 * Returns are booked with a minus, hence the absolute quantity; a move without a cost counts as
 * nothing. Only the sum is rounded: three at 333_333_333 micros make 1_000 rupiah, where rounding
 * the price first would make 999.
 */
function worthOf(moves: readonly StockMove[]): DeliveryWorth {
  const sum = (which: StockMove['kind']) => {
    const counted = moves.filter(({ kind }) => kind === which);
    const micros = counted.reduce(
      (sum, move) => sum + Math.abs(move.quantity) * (move.unit_cost_micros ?? 0),
      0,
    );
    return Math.round(micros / MICROS_PER_RUPIAH);
  };
  return { came: sum('received'), back: sum('returned_to_supplier') };
}

/**
 * Turns the negative moves into a positive figure: -2 and -1 give 3. It goes by size, not by line,
 * and so covers what the whole delivery gave back of that size.
 */
const returnedOf = (moves: readonly StockMove[], { item_variant_id }: StockMove): number =>
  -moves
    .filter((move) => move.kind === 'returned_to_supplier' && move.item_variant_id === item_variant_id)
    .reduce((sum, { quantity }) => sum + quantity, 0);

/**
 * Runs for a mere change of cost too, with came at the old quantity. A count may go down to what
 * has already gone back, but not below: with 10 delivered and 3 returned, 3 passes and 2 doesn't.
 * Zero passes as long as nothing was returned.
 */
function refuseFaulty(db: Db, receipt: Receipt, move: StockMove, came: number): void {
  if (isInOtherUnit(db, move)) refuse(409, 'delivery_in_other_unit');
  if (came >= MOST || came < returnedOf(movesOf(db, receipt), move)) refuse(422, 'stock_quantity_invalid');
  const { tracks_serials } = db.get(items, db.get(itemVariants, move.item_variant_id).item_id);
  // Each piece has come with its number.
  if (tracks_serials && came !== move.quantity) refuse(422, 'serials_count_mismatch');
}

/** Since then the stock is kept in another unit: that count stands in the ledger without a word of what one costs. */
const isInOtherUnit = (db: Db, { outlet_id, item_variant_id, at }: StockMove): boolean =>
  db
    .list(stockMoves, { outlet_id, item_variant_id, kind: 'adjustment', cost_source: null })
    .some((count) => count.at > at);

/** What never came has none. */
const priceOf = ({ quantity, unit_cost_micros }: Pick<StockMove, 'quantity' | 'unit_cost_micros'>) =>
  (quantity > 0 && unit_cost_micros) || null;

/** The menu reckons with what was paid last, and that may have been this. */
function followCost(db: Db, move: StockMove, cost: number | null): void {
  const size = db.get(itemVariants, move.item_variant_id);
  // Not limited to one outlet, since the cost is kept for the size. Between moves of the same
  // time, turn decides.
  const [last] = db.where(
    stockMoves,
    `item_variant_id = :size AND kind = 'received' AND unit_cost_micros > 0 ORDER BY at DESC, turn DESC LIMIT 1`,
    { size: size.id },
  );
  // The kept cost stays as it is if this move has none, or if another priced delivery came later.
  if (cost && last?.id === move.id) keepCost(db, size, cost);
}

/**
 * Gives back a function, so that a whole list shares one name lookup and one decision on who sees
 * costs.
 */
function viewsIn(db: Db, seesCosts: boolean): (receipt: Receipt) => Delivery {
  const nameOf = namesIn(db);
  return (receipt) => {
    const { id, received_at, user_id, supplier_id, purchase_order_id, note, paid_by } = receipt;
    const moves = movesOf(db, receipt);
    const bill = billOf(db, receipt);
    const left_minor = bill ? leftOnBill(bill) : 0;
    const cash = cashOf(db, receipt);
    // Received moves become lines, and returns show up inside them as a quantity. Without sight of
    // costs there is no amount, merely has_cash, and that under the condition keepsTotal also
    // sets: the cash equals the worth of all that came.
    return {
      id,
      received_at,
      received_by: nameOf(user_id),
      supplier_name: supplier_id && db.find(suppliers, supplier_id)?.name,
      po_number: purchase_order_id && db.find(purchaseOrders, purchase_order_id)?.po_number,
      note,
      paid_by,
      lines: moves.flatMap((move) => (move.kind === 'received' ? lineOf(db, moves, move, seesCosts) : [])),
      // Divided by what came, each of these sums is the price of a piece.
      ...(seesCosts && {
        ...(bill && left_minor > 0 && { bill: { invoice_number: bill.invoice_number, left_minor } }),
        ...(bill && bill.paid_minor > 0 && { paid_minor: bill.paid_minor }),
        owed_minor: addAmounts(owedBills(db, receipt).map(leftOnBill)),
        ...(cash && { cash: { amount_minor: cash.amount } }),
      }),
      ...(!seesCosts && cash && cash.amount === worthOf(moves).came && { has_cash: true }),
    };
  };
}

/** What another outlet has sent: no supplier takes it back, and its price is that at which it has left. */
function sentView(db: Db, transfer: RowOf<typeof stockTransfers>): Delivery {
  const { id, moved_at, user_id, source_outlet_id, destination_outlet_id: outlet_id, note } = transfer;
  // Narrowed to what arrived at the receiving outlet. Costs are left out of these lines for
  // everybody, and each is marked as fixed.
  const moves = db.list(stockMoves, { source_id: id, outlet_id, kind: 'transfer_in' });
  return {
    id,
    received_at: moved_at,
    received_by: namesIn(db)(user_id),
    from_outlet: db.find(outlets, source_outlet_id)?.name ?? '',
    note,
    lines: moves
      .flatMap((move) => lineOf(db, moves, move, false))
      .map((line) => ({ ...line, is_fixed: true })),
  };
}

function lineOf(db: Db, moves: readonly StockMove[], move: StockMove, seesCosts: boolean): DeliveryLine[] {
  const size = db.find(itemVariants, move.item_variant_id);
  const item = size && db.find(items, size.item_id);
  // A size or item that isn't found yields no line instead of failing the whole list; hence the
  // array, which callers flatten.
  if (!item) return [];
  return [
    {
      id: move.id,
      item_id: item.id,
      item_variant_id: size.id,
      item_name: pickName(item, 'id-ID'),
      ...(size.name_localized && { variant_name: pickName(size, 'id-ID') }),
      unit: stockUnitOf(item),
      quantity: quantityText(move.quantity),
      returned: quantityText(returnedOf(moves, move)),
      ...(seesCosts && { unit_cost_micros: move.unit_cost_micros }),
      ...(item.tracks_serials && { has_serials: true }),
      ...(isInOtherUnit(db, move) && { is_fixed: true }),
    },
  ];
}
