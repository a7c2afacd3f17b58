import Type, { type Static } from 'typebox';
import { Vertical } from '../outlet/outlets.ts';

const Name = Type.String({ minLength: 1, maxLength: 200, pattern: '\\S' });
const names = { name_id: Name, name_en: Type.Optional(Name), name_zh: Type.Optional(Name) };

/** What a new business sells, picked from ready-made lists. */
export const SeedMenuRequest = Type.Object({
  business_type: Type.String({ minLength: 1, maxLength: 60 }),
  vertical: Vertical,
  modifier_groups: Type.Array(
    Type.Object({
      /** By which the items of this request name it. */
      key: Type.String({ minLength: 1, maxLength: 20 }),
      ...names,
      required: Type.Boolean(),
      selection_min: Type.Integer({ minimum: 0, maximum: 50 }),
      selection_max: Type.Integer({ minimum: 1, maximum: 50 }),
      options: Type.Array(Type.Object({ ...names, price_delta: Type.Integer() }), { maxItems: 50 }),
    }),
    { maxItems: 20 },
  ),
  items: Type.Array(
    Type.Object({
      ...names,
      price_minor: Type.Integer({ minimum: 1, maximum: 1_000_000_000 }),
      category: Type.Optional(Name),
      category_en: Type.Optional(Name),
      category_zh: Type.Optional(Name),
      apply_ppn: Type.Optional(Type.Boolean()),
      apply_pb1: Type.Optional(Type.Boolean()),
      modifier_group_keys: Type.Optional(Type.Array(Type.String(), { maxItems: 20 })),
    }),
    { maxItems: 100 },
  ),
});
export type SeedMenuRequest = Static<typeof SeedMenuRequest>;

/** An item that has the same name as one on the menu is skipped. */
export const SeedMenuAnswer = Type.Object({
  created_count: Type.Integer(),
  skipped_count: Type.Integer(),
});
export type SeedMenuAnswer = Static<typeof SeedMenuAnswer>;
