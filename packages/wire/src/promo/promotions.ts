import Type, { type Static } from 'typebox';
import { Names } from '../catalog/items.ts';
import { Amount, EventId, Id, IdOf, Nullable, OneOf, OrNone, Time } from '../fields.ts';

export const PromotionKind = OneOf([
  'percent_off',
  'fixed_off',
  'threshold_spend',
  'bxgy',
  'bundle_price',
  'play_pay',
]);
export type PromotionKind = Static<typeof PromotionKind>;

const Details = Type.Record(Type.String(), Type.Unknown());
const Limit = Type.Optional(Nullable(Type.Integer({ minimum: 0, maximum: 1e9 })));

/** Which rental units an offer on their time is for. */
export const RentalTarget = Type.Object({
  kind: OneOf(['all', 'category', 'kelas', 'unit']),
  id: Type.Optional(Nullable(Id)),
});

const rule = {
  /** For the owner; guests read `name_localized`. */
  internal_name: Type.String({ minLength: 1, maxLength: 80, pattern: '\\S' }),
  name_localized: Names,
  kind: PromotionKind,
  /** Each kind has its own fields. */
  value: Details,
  /** Days, hours, outlets and payment methods. What is missing restricts nothing. */
  conditions: Details,
  order_types: Type.Array(Type.String({ maxLength: 30 }), { maxItems: 10 }),
  /** The highest first. */
  priority: Type.Integer(),
  is_exclusive: Type.Boolean(),
  requires_member: Type.Boolean(),
  requires_coupon_code: Type.Boolean(),
  targets: Type.Optional(Type.Array(RentalTarget, { maxItems: 200 })),
  valid_from: Nullable(Time),
  valid_to: Nullable(Time),
  usage_limit_total: Limit,
  usage_limit_per_customer: Limit,
};

/** What is ordered, or time that is played. */
const Scope = OneOf(['order', 'rental_time']);

/** An offer of the business, as every till knows it. */
export const Promotion = Type.Object({
  id: Id,
  scope: Scope,
  ...rule,
  /** Only for people who manage promotions: a till checks codes by the hash. */
  coupon_code: Type.Optional(Type.String()),
  coupon_hash: Type.Optional(Type.String()),
  coupon_salt: Type.Optional(Type.String()),
  archived_at: Nullable(Time),
  created_at: Time,
  /** How many bills had it. */
  use_count: Type.Integer(),
  /** What it has taken off them, for people who manage promotions. */
  given_minor: Type.Optional(Amount),
  /** Used as often as it may be, by everybody or by the customer who was asked about. */
  cap_exhausted: OneOf(['', 'total', 'per_customer']),
});
export type Promotion = Static<typeof Promotion>;

export const PromotionList = Type.Object({ promotions: Type.Array(Promotion) });
export type PromotionList = Static<typeof PromotionList>;

export const PromotionQuery = Type.Object({ customer_id: Type.Optional(OrNone(IdOf('customers'))) });

const written = { ...rule, coupon_code: Type.String({ minLength: 1, maxLength: 40, pattern: '\\S' }) };
const { internal_name, name_localized, kind, value, ...others } = written;

export const NewPromotion = Type.Object({
  client_event_id: Type.Optional(EventId),
  internal_name,
  name_localized,
  kind,
  value,
  scope: Type.Optional(Scope),
  ...Type.Partial(Type.Object(others)).properties,
});
export type NewPromotion = Static<typeof NewPromotion>;

/** What it doesn't name stays. */
export const PromotionChange = Type.Object({
  client_event_id: Type.Optional(EventId),
  ...Type.Partial(Type.Object(written)).properties,
  /** Switched off; its past sales keep it. */
  archived: Type.Optional(Type.Boolean()),
});
export type PromotionChange = Static<typeof PromotionChange>;

/** What the promotions of a bill gave, as the till worked it out. */
export const PromoBlock = Type.Object({
  /** The version of the rules. */
  engine: Type.String({ maxLength: 20 }),
  mode: OneOf(['offline', 'quoted', 'unchecked', 'split_share']),
  promotions: Type.Array(
    Type.Object({ promotion_id: IdOf('promotions'), amount_minor: Amount, amount_gross_minor: Amount }),
    { maxItems: 20 },
  ),
  lines: Type.Array(
    Type.Object({
      /** The line's `local_id`, or its id on the bill. */
      line_ref: Type.String({ maxLength: 200 }),
      promotion_id: IdOf('promotions'),
      /** Decimal text. */
      units: Type.String({ maxLength: 30 }),
      discount_minor: Amount,
      discount_gross_minor: Amount,
      free: Type.Boolean(),
    }),
    { maxItems: 2000 },
  ),
  coupon_codes: Type.Array(Type.String({ maxLength: 80 }), { maxItems: 20 }),
  queued: Type.Optional(Type.Boolean()),
});
export type PromoBlock = Static<typeof PromoBlock>;
