import { Id, Nullable, Time } from '@meradin/wire/fields';
import { CountAnswer, GoodsReceipt, InventoryMovement } from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { permit } from '../session/approvals.ts';
import { bookCount, bookMove, levelOf } from './ledger.ts';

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

const stockReceipts = table(
  'stock_receipts',
  Type.Object({
    id: Id,
    outlet_id: Id,
    note: GoodsReceipt.properties.note,
    user_id: Id,
    approver_user_id: Nullable(Id),
    received_at: Time,
  }),
  { indexes: [['outlet_id', 'received_at']] },
);

const MICROS = 1_000_000;

/** More can't be kept to the last digit. */
const MOST = 1e12;

const who = { asks: 'inventory.adjust' } as const;

export const stockMovementRoutes = resource('stock_movements', (route) => {
  route.post('/v1/inventory/movements', { who, body: InventoryMovement, answer: CountAnswer }, (call) => {
    const { db, body, user, now, publish } = call;
    const { client_event_id: _, count_to, count_basis: _basis, quantity: text, ...movement } = body;
    const approver_user_id = allowed(call);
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
    return answer;
  });

  route.post('/v1/inventory/receive', { who, body: GoodsReceipt }, (call) => {
    const { db, body, user, now, publish } = call;
    const { outlet_id, note } = body;
    const approver_user_id = allowed(call);
    const receipt = db.insert(stockReceipts, {
      outlet_id,
      note,
      user_id: user.id,
      approver_user_id,
      received_at: now,
    });
    for (const { item_variant_id, quantity, alt_unit_factor = 1, unit_cost_minor } of body.lines) {
      const { id, item_id } = db.get(itemVariants, item_variant_id);
      // Nobody can enter a batch here yet, and goods without one would never show up as expired.
      if (db.get(items, item_id).tracks_batches) refuse(422, 'batch_code_required');
      const cost =
        unit_cost_minor === undefined ? null : Math.round((unit_cost_minor * MICROS) / alt_unit_factor);
      if (quantity * alt_unit_factor >= MOST || !Number.isSafeInteger(cost ?? 0))
        refuse(422, 'stock_quantity_invalid');
      bookMove(db, {
        outlet_id,
        item_variant_id: id,
        at: now,
        kind: 'received',
        quantity: quantity * alt_unit_factor,
        unit_cost_micros: cost,
        cost_source: cost === null ? 'none' : 'last_purchase',
        source_id: receipt.id,
      });
    }
    publish(outlet_id, { kind: 'stock_changed' });
  });
});

/** One PIN does for everything that is entered together. */
function allowed(call: BusinessCall & { body: { outlet_id: string } }): string | null {
  const { id: subject } = call.db.get(outlets, call.body.outlet_id);
  return permit(call, call.user, { subject, capability: 'inventory.adjust' })?.approver.id ?? null;
}
