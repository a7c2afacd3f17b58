import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import type { BothFigures } from '@meradin/domain/stock/dualUnit';
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { CountAnswer, GoodsReceipt, InventoryMovement } from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { allowed } from './allowed.ts';
import { bookCount, bookMove, expectedAt, isRecounted, levelOf, momentAgo } from './ledger.ts';
import { payGoods } from './payGoods.ts';
import { weightOf } from './pieces.ts';
import { priceByTotal } from './priceByTotal.ts';
import { cameAfterAll, orderedCosts, purchaseOrders, refuseOver } from './purchaseOrders.ts';
import { addReceipt } from './receipts.ts';
import { MOST, receiveGoods } from './receiveGoods.ts';
import { isDerived } from './recipes/recipeRows.ts';
import { suppliers } from './suppliers.ts';
import { unsyncedTills } from './unsyncedTills.ts';

const {
  client_event_id: _event,
  count_to: _count,
  quantity: _quantity,
  count_to_pieces: _pieces,
  keep_weight: _keep,
  count_basis: _basis,
  ago_ms: _ago,
  ...about
} = InventoryMovement.properties;

/** What people have changed of the stock, and why. The ledger holds the moves themselves. */
export const stockMovements = table(
  'stock_movements',
  Type.Object({
    id: Id,
    ...about,
    delta: CountAnswer.properties.delta,
    user_id: IdOf('users'),
    approver_user_id: Nullable(IdOf('users')),
    moved_at: Time,
  }),
  { indexes: [['outlet_id', 'moved_at']] },
);

const who = { asks: 'inventory.adjust' } as const;

export const stockMovementRoutes = resource('stock_movements', (route) => {
  route.post('/v1/inventory/movements', { who, body: InventoryMovement, answer: CountAnswer }, (call) => {
    const { db, body, user, now, publish } = call;
    const {
      client_event_id: _,
      count_to: _to,
      count_to_pieces: _whole,
      keep_weight: _kept,
      ago_ms = 0,
      ...others
    } = body;
    const { count_basis: _basis, quantity: _difference, ...movement } = others;
    const approver_user_id = allowed(call, body.outlet_id);
    const { id: item_variant_id, item_id } = db.get(itemVariants, body.item_variant_id);
    if (isDerived(db, db.get(items, item_id))) refuse(422, 'stock_from_recipe');
    const moment = momentAgo(now, ago_ms);
    const level = levelOf(db, body);
    const { counted, moved, pieces } = figuresIn(db, body, level && expectedAt(db, level, moment));
    const { movement_type } = movement;
    const hasWrongSign = movement_type === 'adjustment_in' ? moved < 0 : moved > 0;
    if (hasWrongSign || Math.abs(counted ?? moved) >= MOST) refuse(422, 'stock_quantity_invalid');

    const unsynced = () => ({ unsynced_tills: unsyncedTills(db, body.outlet_id, now) });
    if (counted !== null && level && !level.awaits_count && isRecounted(level, moment))
      return { delta: '0', is_recounted: true, ...unsynced() };

    let delta = moved;
    const id = crypto.randomUUID();
    const about = { outlet_id: body.outlet_id, item_variant_id, at: moment.at, source_id: id, pieces };
    if (counted !== null) {
      // A difference of 0 says that somebody has looked, and the figure is right.
      delta = bookCount(db, { ...about, turn: moment.turn, counted });
    } else {
      bookMove(db, { ...about, kind: movement_type === 'waste' ? 'waste' : 'adjustment', quantity: moved });
    }
    const answer = { delta: quantityText(delta) };
    db.insert(stockMovements, {
      id,
      ...movement,
      ...answer,
      user_id: user.id,
      approver_user_id,
      moved_at: moment.at,
    });
    publish(body.outlet_id, { kind: 'stock_changed' });
    return {
      ...answer,
      ...(counted !== null && unsynced()),
      ...(movement_type === 'waste' && { waste_id: id }),
    };
  });

  route.post('/v1/inventory/receive', { who, body: GoodsReceipt }, (call) => {
    const { outlet_id, purchase_order_id, note, payment, paid_by, lines } = call.body;
    if (purchase_order_id) refuseOver(call.db, purchase_order_id, outlet_id);
    // Whoever says which order it was has said whose goods these are.
    const ordered = purchase_order_id && call.db.get(purchaseOrders, purchase_order_id).supplier_id;
    const supplier_id = call.body.supplier_id || ordered;
    if (supplier_id) call.db.get(suppliers, supplier_id);
    const receipt = addReceipt(call, { outlet_id, supplier_id, purchase_order_id, note, paid_by });
    const goods = lines.map(({ alt_unit_factor = 1, unit_cost_minor, line_total_minor, ...line }) => {
      const quantity = line.quantity * alt_unit_factor;
      const total =
        line_total_minor ?? (unit_cost_minor === undefined ? null : unit_cost_minor * line.quantity);
      const unit_cost_micros = total === null ? null : Math.round((total * MICROS_PER_RUPIAH) / quantity);
      return { ...line, quantity, unit_cost_micros };
    });
    const costs = purchase_order_id ? orderedCosts(call.db, purchase_order_id) : undefined;
    receiveGoods(call, receipt, priceByTotal(call.db, goods, payment, costs));
    payGoods(call, receipt, payment);
    if (purchase_order_id) cameAfterAll(call.db, purchase_order_id, goods);
  });
});

/** A figure that somebody has counted, or else a difference. Pieces that nobody has weighed weigh what others do. */
function figuresIn(
  db: Db,
  body: InventoryMovement,
  there: BothFigures | undefined,
): { counted: number | null; moved: number; pieces?: number } {
  const { count_to, count_to_pieces, quantity, pieces, item_variant_id, keep_weight } = body;
  const onShelf = there?.quantity ?? 0;
  const weight = (of: string) => weightOf(db, item_variant_id, Number(of), there);
  if (count_to_pieces !== undefined) {
    const counted = count_to ?? (keep_weight ? onShelf : weight(count_to_pieces));
    return { counted: Number(counted), moved: 0, pieces: Number(count_to_pieces) };
  }
  if (count_to !== undefined) return { counted: Number(count_to), moved: 0 };
  if (quantity === undefined && pieces === undefined)
    refuse(400, 'invalid_request', { fields: ['quantity'] });
  const moved = quantity === undefined ? -weight(pieces!) : Number(quantity);
  if (body.movement_type === 'count_correction') return { counted: onShelf + moved, moved: 0 };
  return { counted: null, moved, ...(pieces !== undefined && { pieces: -Number(pieces) }) };
}
