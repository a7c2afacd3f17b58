import { Id, Time } from '@meradin/wire/fields';
import { CountAnswer, InventoryMovement } from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';
import { itemVariants } from '../catalog/itemRows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { permit } from '../session/approvals.ts';
import { stockLevels } from './inventory.ts';

const {
  client_event_id: _event,
  count_to: _count,
  quantity: _quantity,
  ...about
} = InventoryMovement.properties;

/** What people have changed of the stock; what sales take isn't listed here. */
export const stockMovements = table(
  'stock_movements',
  Type.Object({ id: Id, ...about, delta: CountAnswer.properties.delta, user_id: Id, moved_at: Time }),
  { indexes: [['outlet_id', 'moved_at']] },
);

export const stockMovementRoutes = resource('stock_movements', (route) => {
  route.post('/v1/inventory/movements', { body: InventoryMovement, answer: CountAnswer }, (call) => {
    const { db, body, user, now } = call;
    const { client_event_id: _, count_to, quantity, ...movement } = body;
    const { id: outlet_id } = db.get(outlets, body.outlet_id);
    const { id: item_variant_id } = db.get(itemVariants, body.item_variant_id);
    permit(call, user, { subject: item_variant_id, capability: 'inventory.adjust' });
    if ((count_to ?? quantity) === undefined) refuse(400, 'invalid_request', { fields: ['quantity'] });

    const level = db.first(stockLevels, { outlet_id, item_variant_id });
    const before = Number(level?.quantity ?? 0);
    const after = count_to === undefined ? before + Number(quantity) : Number(count_to);
    const change = { quantity: quantityText(after), last_movement_at: now };
    if (level) db.update(stockLevels, level.id, change);
    else db.insert(stockLevels, { outlet_id, item_variant_id, reorder_threshold: null, ...change });
    const delta = quantityText(after - before);
    db.insert(stockMovements, { ...movement, delta, user_id: user.id, moved_at: now });
    return { delta };
  });
});
