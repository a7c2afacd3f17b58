import Type, { type Static } from 'typebox';
import { MemberPlan } from '../membership/memberPlan.ts';
import { Vertical } from '../outlet/outlets.ts';
import { itemFields } from './items.ts';

const Name = Type.String({ minLength: 1, maxLength: 200, pattern: '\\S' });
const names = { name_id: Name, name_en: Type.Optional(Name), name_zh: Type.Optional(Name) };
const Price = Type.Integer({ minimum: 1, maximum: 1_000_000_000 });
const Flag = Type.Optional(Type.Boolean());

const { price_is_minimum, price_basis, min_charge_grams, min_charge_scope, turnaround_minutes } = itemFields;
const { duration_minutes, buffer_minutes, bookable, staff_mode, revenue_class } = itemFields;
const { contains_pork, contains_alcohol, barcode } = itemFields;

/** What a new business sells, picked from ready-made lists. */
export const SeedMenuRequest = Type.Object({
  business_type: Type.String({ minLength: 1, maxLength: 100 }),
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
      price_minor: Price,
      category: Type.Optional(Name),
      category_en: Type.Optional(Name),
      category_zh: Type.Optional(Name),
      apply_ppn: Flag,
      apply_pb1: Flag,
      apply_service_charge: Flag,
      halal_status: Type.Optional(Type.Literal('contains_non_halal')),
      contains_pork,
      contains_alcohol,
      /** False where nobody counts it. */
      track_stock: Flag,
      /** "kg" and "100g" are weighed, and the price is for that much. Any other word is what one of them is called. */
      unit: Type.Optional(Type.String({ minLength: 1, maxLength: 20 })),
      modifier_group_keys: Type.Optional(Type.Array(Type.String(), { maxItems: 20 })),
      barcode,
      /** Its sizes, each with the price of its own. */
      variants: Type.Optional(Type.Array(Type.Object({ ...names, price_minor: Price }), { maxItems: 50 })),

      // Of services
      /** Missing: a service. */
      kind: Type.Optional(Type.Union([Type.Literal('good'), Type.Literal('paket'), Type.Literal('member')])),
      revenue_class,
      staff_mode,
      price_is_minimum,
      price_basis,
      min_charge_grams,
      min_charge_scope,
      turnaround_minutes,
      duration_minutes,
      buffer_minutes,
      bookable,
      /** Outlets that have chosen no such fee ask it of whoever begins a course. */
      is_registration_fee: Flag,
      member: Type.Optional(MemberPlan),
      /** By their names: what this membership renews. */
      member_renews_from: Type.Optional(Type.Array(Name, { maxItems: 100 })),
      paket: Type.Optional(
        Type.Object({
          contents: Type.Array(Type.Object({ name_id: Name, sessions: Type.Integer() }), { maxItems: 50 }),
        }),
      ),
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
