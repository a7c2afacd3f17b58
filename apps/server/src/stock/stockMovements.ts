import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { Id, Nullable, Time } from '@meradin/wire/fields';
import { CountAnswer, GoodsReceipt, InventoryMovement } from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';
import { itemVariants } from '../catalog/itemRows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { allowed } from './allowed.ts';
import { bookCount, bookMove, levelOf } from './ledger.ts';
import { addReceipt } from './receipts.ts';
import { MOST, receiveGoods } from './receiveGoods.ts';
import { suppliers } from './suppliers.ts';
import { unsyncedTills } from './unsyncedTills.ts';

const {
  client_event_id: _event,
  count_to: _count,
  quantity: _quantity,
  count_basis: _basis,
  ...about
} = InventoryMovement.properties;

/** What people have changed of the stock, and why. The ledger holds the moves themselves. */
export const stockMovements = table(
  'stock_movements',
  Type.Object({
    id: Id,
    ...about,
    delta: CountAnswer.properties.delta,
    user_id: Id,
    approver_user_id: Nullable(Id),
    moved_at: Time,
  }),
  { indexes: [['outlet_id', 'moved_at']] },
);

const who = { asks: 'inventory.adjust' } as const;

export const stockMovementRoutes = resource('stock_movements', (route) => {
  route.post('/v1/inventory/movements', { who, body: InventoryMovement, answer: CountAnswer }, (call) => {
    const { db, body, user, now, publish } = call;
    const { client_event_id: _, count_to, count_basis: _basis, quantity: text, ...movement } = body;
    const approver_user_id = allowed(call, body.outlet_id);
    const { id: item_variant_id } = db.get(itemVariants, body.item_variant_id);
    const shelf = { outlet_id: body.outlet_id, item_variant_id };
    if ((count_to ?? text) === undefined) refuse(400, 'invalid_request', { fields: ['quantity'] });
    const entered = Number(count_to ?? text);
    const { movement_type } = movement;
    const isCount = movement_type === 'count_correction' || count_to !== undefined;
    const hasWrongSign = movement_type === 'adjustment_in' ? entered < 0 : !isCount && entered > 0;
    if (hasWrongSign || Math.abs(entered) >= MOST) refuse(422, 'stock_quantity_invalid');

    let delta = entered;
    const id = crypto.randomUUID();
    if (isCount) {
      // A difference of 0 says that somebody has looked, and the figure is right.
      const counted = count_to === undefined ? Number(levelOf(db, shelf)?.quantity ?? 0) + entered : entered;
      delta = bookCount(db, { ...shelf, at: now, counted, source_id: id });
    } else {
      const kind = movement_type === 'waste' ? 'waste' : 'adjustment';
      bookMove(db, { ...shelf, at: now, kind, quantity: entered, source_id: id });
    }
    const answer = { delta: quantityText(delta) };
    db.insert(stockMovements, {
      id,
      ...movement,
      ...answer,
      user_id: user.id,
      approver_user_id,
      moved_at: now,
    });
    publish(body.outlet_id, { kind: 'stock_changed' });
    return { ...answer, ...(isCount && { unsynced_tills: unsyncedTills(db, body.outlet_id, now) }) };
  });

  route.post('/v1/inventory/receive', { who, body: GoodsReceipt }, (call) => {
    const { outlet_id, supplier_id, note, lines } = call.body;
    if (supplier_id) call.db.get(suppliers, supplier_id);
    const receipt = addReceipt(call, { outlet_id, supplier_id, note });
    const goods = lines.map(({ quantity, alt_unit_factor = 1, unit_cost_minor: cost, ...line }) => ({
      ...line,
      quantity: quantity * alt_unit_factor,
      unit_cost_micros: cost === undefined ? null : Math.round((cost * MICROS_PER_RUPIAH) / alt_unit_factor),
    }));
    receiveGoods(call, receipt, goods);
  });
});
