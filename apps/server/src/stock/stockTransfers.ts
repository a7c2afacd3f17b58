import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { StockTransfer } from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import { itemVariants } from '../catalog/itemRows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { allowed } from './allowed.ts';
import { carry } from './carry.ts';
import { levelOf } from './ledger.ts';
import { piecesIn } from './pieces.ts';
import { moveSerials } from './serials.ts';

const { client_event_id: _event, lines: _lines, ...about } = StockTransfer.properties;
export const stockTransfers = table(
  'stock_transfers',
  Type.Object({
    id: Id,
    ...about,
    user_id: IdOf('users'),
    approver_user_id: Nullable(IdOf('users')),
    moved_at: Time,
  }),
  {
    indexes: [
      ['source_outlet_id', 'moved_at'],
      ['destination_outlet_id', 'moved_at'],
    ],
  },
);

export const stockTransferRoutes = resource('stock_transfers', (route) => {
  route.post('/v1/stock-transfers', { who: { asks: 'inventory.adjust' }, body: StockTransfer }, (call) => {
    const { db, body, user, now: at, publish } = call;
    const { source_outlet_id, destination_outlet_id, note } = body;
    const approver_user_id = allowed(call, source_outlet_id);
    const { archived_at } = db.get(outlets, destination_outlet_id);
    if (archived_at || destination_outlet_id === source_outlet_id)
      refuse(422, 'transfer_destination_invalid');
    const { id: source_id } = db.insert(stockTransfers, {
      source_outlet_id,
      destination_outlet_id,
      note,
      user_id: user.id,
      approver_user_id,
      moved_at: at,
    });
    for (const line of body.lines) {
      const { id: item_variant_id } = db.get(itemVariants, line.item_variant_id);
      const from = { outlet_id: source_outlet_id, item_variant_id };
      const to = { outlet_id: destination_outlet_id, item_variant_id };
      const quantity = Number(line.quantity);
      const level = levelOf(db, from);
      if (quantity <= 0) refuse(422, 'stock_quantity_invalid');
      if (quantity > Number(level?.quantity ?? 0)) refuse(422, 'transfer_above_stock');
      moveSerials(db, from, to, { numbers: line.serials, quantity, there: Number(level?.quantity) });
      // As many arrive as have left, whatever one weighs at the other outlet.
      const given = line.pieces === undefined ? undefined : Number(line.pieces);
      const pieces = piecesIn(db, { item_variant_id, quantity, pieces: given }, level) ?? 0;
      const unit_cost_micros = level?.avg_micros ?? null;
      carry(db, { ...from, at, source_id, quantity, pieces, unit_cost_micros }, to.outlet_id);
    }
    for (const outletId of [source_outlet_id, destination_outlet_id])
      publish(outletId, { kind: 'stock_changed' });
  });
});
