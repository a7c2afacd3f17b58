import Type, { type Static } from 'typebox';
import { IdOf, Nullable, OneOf, OrNone } from '../fields.ts';

const Days = (maximum: number) => Type.Integer({ minimum: 0, maximum });
const DoorRule = OneOf(['refuse_offer_renewal', 'pin_override', 'allow_flag']);

const rules = {
  checkin_enabled: Type.Boolean(),
  /** What the door does with somebody whose membership has ended or whose visits are used up. */
  door_expired: DoorRule,
  door_not_started: DoorRule,
  duplicate_window_min: Type.Integer({ minimum: 0, maximum: 1440 }),
  scan_auto_in: Type.Boolean(),
  print_checkin_slip: Type.Boolean(),
  print_card_on_sale: Type.Boolean(),
  member_no_prefix: Type.String({ maxLength: 10, pattern: '^[A-Za-z0-9]*$' }),
  expiring_days: Days(90),
  reminder_days_before: Days(60),
  expired_message_days_after: Days(90),
  spp_due_day: Type.Integer({ minimum: 1, maximum: 31 }),
  spp_reminder_days_before: Days(28),
  spp_overdue_days_after: Days(60),
  kursus_registration_item_id: OrNone(IdOf('items')),
  /** 0: nobody is told that they will have to stop. */
  spp_stop_notice_day: Type.Integer({ minimum: 0, maximum: 31 }),
  spp_payment_note: Type.String({ maxLength: 500 }),
  /** Whether the local government has licensed the courses, which then bear no PPN; null until somebody has said. */
  kursus_pemda_licensed: Nullable(Type.Boolean()),
};

/** How an outlet treats its members. The version tells whether somebody else changed it meanwhile. */
export const MemberSettings = Type.Object({ outlet_id: IdOf('outlets'), ...rules, version: Type.Integer() });
export type MemberSettings = Static<typeof MemberSettings>;

export const MemberSettingsChange = Type.Object({
  ...Type.Partial(Type.Object(rules)).properties,
  expected_version: Type.Integer(),
});
export type MemberSettingsChange = Static<typeof MemberSettingsChange>;
