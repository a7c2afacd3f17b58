import Type, { type Static } from 'typebox';
import { EventId, IdTextOf } from '../fields.ts';

export const IMPORT_MAX_ROWS = 500;

/** Loose on purpose: what is wrong with one row must not refuse the others. */
export const ImportRow = Type.Object({
  line_number: Type.Integer(),
  name_id: Type.String(),
  category_id: Type.Optional(IdTextOf('categories')),
  price_minor: Type.Number(),
  kind: Type.Optional(Type.String()),
  /** In which "weight" is sold; a kilogram where nobody says it. */
  weight_unit_label: Type.Optional(Type.String()),
  is_inventory_tracked: Type.Optional(Type.Boolean()),
  barcode: Type.Optional(Type.String()),
  unit_cost_minor: Type.Optional(Type.Number()),
});
export type ImportRow = Static<typeof ImportRow>;

export const ItemsImport = Type.Object({
  client_event_id: Type.Optional(EventId),
  batch_id: Type.String({ names: null }),
  /** Only says what would be refused. */
  dry_run: Type.Optional(Type.Boolean()),
  rows: Type.Array(ImportRow),
});
export type ItemsImport = Static<typeof ItemsImport>;

export const ItemsImported = Type.Object({
  results: Type.Array(
    Type.Object({
      line_number: Type.Integer(),
      status: Type.String(),
      codes: Type.Optional(Type.Array(Type.String())),
    }),
  ),
});
export type ItemsImported = Static<typeof ItemsImported>;
