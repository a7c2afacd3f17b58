/*
 * Defines the tables behind commission: the versions of the deals, the earnings counted from them,
 * and the payouts to staff. Earnings are derived from sales and can be replaced by a recount,
 * whereas deals and payouts are records of their own. The SQL step of the earnings table takes
 * commission off 'paket' and 'member' lines, unless a rate naming the item was in force on the
 * business date, for that person or for everybody, with a kind other than 'none'.
 */
import { Id, IdOf, Money, Nullable, OneOf } from '@meradin/wire/fields';
import { CommissionRate, CommissionSettings } from '@meradin/wire/service/commission';
import { BusinessDate } from '@meradin/wire/service/serviceStaff';
import { NewStaffPayout, StaffPayout } from '@meradin/wire/service/staffPayouts';
import { StaffLine } from '@meradin/wire/service/staffSums';
import { Undone } from '@meradin/wire/shift/tillMovements';
import Type from 'typebox';
import { type RowOf, table } from '../core/store/table.ts';

/**
 * commission.ts adds rows here and to the settings without updating old ones: `effective_from` and
 * then `seq` decide which counts. Reads go by outlet, hence the index.
 */
export const commissionRates = table('commission_rates', CommissionRate, { indexes: [['outlet_id']] });
export const commissionSettings = table('commission_settings', CommissionSettings, {
  indexes: [['outlet_id']],
});

/** What each person has earned on each line, so that balances of years are a sum. Counted anew with their sale. */
export const staffEarnings = table(
  'staff_earnings',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    order_id: IdOf('orders'),
    /** Null for a tip. */
    order_item_id: Nullable(IdOf('order_items')),
    /** Null: nobody’s, or of somebody whom the outlet doesn't know. */
    staff_id: Nullable(IdOf('service_staff')),
    kind: StaffLine.properties.kind,
    role: OneOf(['utama', 'berdua', 'asisten', 'produk', 'tip', 'nobody']),
    name: Type.String(),
    quantity: Type.Number(),
    /** What was paid for the line. */
    amount: Money,
    commission: Money,
    tip: Money,
    business_date: BusinessDate,
  }),
  {
    indexes: [['order_id'], ['outlet_id', 'business_date'], ['outlet_id', 'staff_id', 'commission', 'tip']],
    steps: {
      'packages earn only by a rate that names them': `UPDATE staff_earnings SET commission = 0
        WHERE kind IN ('paket', 'member') AND commission > 0 AND NOT EXISTS (
          SELECT 1 FROM order_items line JOIN commission_rates rate
            ON rate.tenant_id = line.tenant_id AND rate.item_id = line.item_id
          WHERE line.tenant_id = staff_earnings.tenant_id AND line.id = order_item_id
            AND rate.outlet_id = staff_earnings.outlet_id AND rate.effective_from <= business_date
            AND (rate.staff_id IS NULL OR rate.staff_id = staff_earnings.staff_id) AND rate.kind <> 'none'
            AND NOT EXISTS (
              SELECT 1 FROM commission_rates later WHERE later.tenant_id = rate.tenant_id
                AND later.outlet_id = rate.outlet_id AND later.item_id = rate.item_id
                AND later.staff_id IS rate.staff_id AND later.effective_from <= business_date
                AND (later.effective_from, later.seq) > (rate.effective_from, rate.seq)))`,
    },
  },
);
export type EarningRow = RowOf<typeof staffEarnings>;

/**
 * Spread after `StaffPayout.properties` below, so where both have a field of the same name the
 * definition from `NewStaffPayout` is the one stored.
 */
const { commission_minor, tips_minor, source } = NewStaffPayout.properties;

/**
 * A payout that is undone keeps its row: whoever looks for the latest one has to filter on
 * `voided_at IS NULL`, as commission.ts does.
 */
export const staffPayouts = table(
  'staff_payouts',
  Type.Object({
    ...StaffPayout.properties,
    commission_minor,
    tips_minor,
    source,
    outlet_id: IdOf('outlets'),
    /** Whose drawer it came out of. */
    shift_id: Nullable(IdOf('shifts')),
    actor_user_id: IdOf('users'),
    approver_user_id: Nullable(IdOf('users')),
    ...Undone,
  }),
  { indexes: [['outlet_id', 'service_staff_id'], ['shift_id']] },
);
