import Type, { type Static } from 'typebox';
import { Amount, Nullable, OneOf } from '../fields.ts';

const Days = Type.Integer({ minimum: 0, maximum: 3650 });
const Flag = Type.Boolean();
const BasisPoints = Type.Integer({ minimum: 0, maximum: 10_000 });

/** How an outlet handles goods left with it, and preorders. What is missing has the default that the till knows. */
export const TitipanSettings = Type.Partial(
  Type.Object({
    /** Begins the numbers of its notas. */
    nota_prefix: Type.String({ maxLength: 10 }),

    default_lead_days: Type.Integer({ minimum: 1, maximum: 365 }),
    /** The deposit that is proposed: basis points of the bill, or rupiah. */
    dp_default_kind: OneOf(['pct', 'fixed', 'none']),
    dp_default_value: Amount,
    min_deposit_bp: Nullable(BasisPoints),
    cashier_may_change_dp: Flag,
    dp_forfeit_enabled: Flag,
    dp_forfeit_days: Days,
    /** What is kept when a preorder is cancelled: rupiah, or basis points. */
    cancel_fee_kind: OneOf(['fixed', 'percent', 'none']),
    cancel_fee_value: Amount,

    ask_worker_at_start: Flag,
    ref_field: OneOf(['none', 'plate', 'serial', 'custom']),
    ref_required: Flag,
    ref_field_label: Type.String({ maxLength: 60 }),
    /** Off where what is left fits into no bag. */
    counts_bags: Flag,
    print_bag_labels: Flag,
    unclaimed_note: Type.String({ maxLength: 1000 }),
    /** Days after which goods that are ready count as late; 0 for never. */
    reminder_days: Days,
    final_notice_days: Days,
    unclaimed_action: OneOf(['none', 'manager_close']),
    /** The way of selling that the service till starts with. */
    till_opens_on: OneOf(['titipan', 'direct']),
  }),
);
export type TitipanSettings = Static<typeof TitipanSettings>;
