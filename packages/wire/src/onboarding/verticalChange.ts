import Type, { type Static } from 'typebox';
import { Names } from '../catalog/items.ts';
import { IdOf, Nullable } from '../fields.ts';
import { Outlet, Vertical } from '../outlet/outlets.ts';

const Text = Nullable(Type.String());
const Count = Type.Integer({ minimum: 0 });

/** What stands in the way of another kind of business. */
export const VerticalChangeBlocker = Type.Union([
  Type.Object({ code: Type.Literal('shift_open'), staff_name: Text, device_name: Text }),
  Type.Object({ code: Type.Literal('has_transactions'), count: Count }),
  Type.Object({ code: Type.Literal('outlet_vertical_mix_unsupported'), other_outlets: Count }),
]);
export type VerticalChangeBlocker = Static<typeof VerticalChangeBlocker>;

export const VerticalChangeCheck = Type.Object({
  vertical: Vertical,
  business_type: Text,
  changeable: Type.Boolean(),
  blockers: Type.Array(VerticalChangeBlocker),
  archive_item_count_by_target: Type.Object({ fnb: Count, retail: Count, service: Count }),
  /** How many tills may still hold sales that the server doesn't know. */
  silent_tills: Count,
  /** Of the goods that another shop of the business sells, too; null for those without one. */
  shop_categories: Type.Optional(
    Type.Array(Type.Object({ id: Nullable(IdOf('categories')), name_localized: Type.Optional(Names) })),
  ),
});
export type VerticalChangeCheck = Static<typeof VerticalChangeCheck>;

export const VerticalChange = Type.Object({
  vertical: Vertical,
  business_type: Type.String({ minLength: 1, maxLength: 100 }),
  /** What the outlet was when the owner decided. */
  expected_vertical: Vertical,
  /** Those of them that are sold no longer here. Where nobody says so, all are. */
  not_sold: Type.Optional(Type.Array(Nullable(IdOf('categories')))),
});
export type VerticalChange = Static<typeof VerticalChange>;

export const ChangedVertical = Type.Object({ outlet: Outlet, archived_items: Count });
export type ChangedVertical = Static<typeof ChangedVertical>;
