import Type, { type Static } from 'typebox';
import { IdOf, IdTextOf, Money, OneOf } from '../fields.ts';

/** "time" is played time, "time_adjust" corrects it or takes something off. Both were priced by their session. */
export const LineKind = OneOf(['item', 'time', 'time_adjust']);
export type LineKind = Static<typeof LineKind>;

const Text = Type.Optional(Type.String({ maxLength: 500 }));

/** What a line of played time has besides. No discount, split or kitchen changes it. */
export const TimeLineFields = {
  line_kind: Type.Optional(LineKind),
  rental_session_id: Type.Optional(IdOf('rental_sessions')),
  tax_code_fixed: Text,
  /** A fraction as decimal text: "0.1" for 10 %. */
  tax_rate_fixed: Text,
  tax_amount_fixed: Type.Optional(Money),
  time_service_minor: Type.Optional(Money),
  /** How the time came to its price, for whoever asks. */
  rental_detail: Type.Optional(Type.Record(Type.String(), Type.Unknown())),
  /** The stop that billed it was taken back. */
  rental_stop_reverted: Type.Optional(Type.Boolean()),
  rental_discount_approved_by_user_id: Type.Optional(IdTextOf('users')),
  rental_discount_preset_id: Type.Optional(IdTextOf('discount_presets')),
  rental_discount_promo_id: Type.Optional(IdTextOf('promotions')),
  /** An open line that isn't part of the sale, but a fine. */
  rental_fine: Type.Optional(Type.Boolean()),
};
