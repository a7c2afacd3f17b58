import Type, { type Static } from 'typebox';
import { EventId, IdOf, OneOf } from '../fields.ts';

const Weight = Type.String({ pattern: '^\\d{1,12}(\\.\\d{1,6})?$' });
/** Whole ones. */
export const Pieces = Type.String({ pattern: '^\\d{1,9}$' });

/** How goods that are kept by weight are counted in pieces, too. */
export const DualUnit = Type.Object({
  /** The word for one of them, such as "ekor". */
  label: Type.String({ minLength: 1, maxLength: 20, pattern: '\\S' }),
  /** The till asks how many a sale takes. Otherwise it takes as many as weigh that much. */
  ask_at_sale: Type.Optional(Type.Boolean()),
  /** "piece": few are left at `reorder_threshold_pieces`, not at the item's minimum. */
  low_stock_unit: Type.Optional(OneOf(['piece', 'weight'])),
  reorder_threshold_pieces: Type.Optional(Type.Integer({ minimum: 0, maximum: 1e6 })),
  /** What one weighs as long as none is there to tell, in the unit of the stock. */
  nominal_qty_per_piece: Type.Optional(Weight),
});
export type DualUnit = Static<typeof DualUnit>;

/** From now on the pieces are counted, too. */
export const DualUnitStart = Type.Object({
  client_event_id: EventId,
  label: DualUnit.properties.label,
  /** What is there. Without a quantity, the weight stays as it is known. */
  outlets: Type.Array(
    Type.Object({
      outlet_id: IdOf('outlets'),
      item_variant_id: IdOf('item_variants'),
      pieces: Pieces,
      quantity: Type.Optional(Weight),
    }),
    { maxItems: 200 },
  ),
});
export type DualUnitStart = Static<typeof DualUnitStart>;
