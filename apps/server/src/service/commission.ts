/*
 * Keeps the commission deals of a service outlet as versions: a save adds rows with a start day
 * and a higher `seq`, and old rows stay as history. Both saving routes check the input, insert,
 * and then go through `changed`, which recounts the earnings of sales closed since the start day
 * and so needs the new rows in the store by then. Reading and saving share `commissionOf` for
 * their answer, while the route for affected sales looks at earnings already counted, to show what
 * a change would touch.
 */
import { addDays, businessDayStart, outletClock } from '@meradin/domain/schedule/businessDay';
import {
  AffectedQuery,
  CommissionAffected,
  OutletCommission,
  SaveCommissionRates,
  SaveCommissionSettings,
} from '@meradin/wire/service/commission';
import { orders } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { commissionRates, commissionSettings } from './commissionRows.ts';
import { countEarnings } from './earnings.ts';
import { serviceStaff } from './serviceStaff.ts';

const HIGHEST_FIXED = 10_000_000;
/** Of working out anew what people have earned: no till gets an answer meanwhile. */
const MOST_DAYS_BACK = 366;

interface Dated {
  effective_from: string;
  seq: number;
}
/**
 * Start day first, `seq` second: of two versions from the same day the one saved later wins, but
 * seq 5 from 2026-02-01 still sorts before seq 2 from 2026-03-01.
 */
const byVersion = (one: Dated, other: Dated) =>
  one.effective_from.localeCompare(other.effective_from) || one.seq - other.seq;

export const commissionRoutes = resource('commission', (route) => {
  route.get(
    '/v1/outlets/:outlet_id/commission',
    { who: { can: 'service.commission.view' }, answer: OutletCommission },
    ({ db, params, now }) => {
      const outlet = serviceOutlet(db, params.outlet_id);
      return commissionOf(db, outlet.id, businessDate(outlet, now));
    },
  );

  route.get(
    '/v1/outlets/:outlet_id/commission/affected',
    { who: { can: 'service.commission.view' }, query: AffectedQuery, answer: CommissionAffected },
    ({ db, params, query, now }) => {
      const outlet = serviceOutlet(db, params.outlet_id);
      const today = businessDate(outlet, now);
      // Days are compared as text, so '9999' comes after any ordinary date and leaves the range
      // open.
      const { from, to = '9999', staff_id, item_id } = query;
      // A sale with three lines on one day counts once, hence DISTINCT. Tips don't depend on rates
      // and stay out. With a null filter nobody's lines count too; with a `staff_id` they drop
      // out.
      const days = db.select<{ business_date: string; sales: number }>(
        `SELECT business_date, COUNT(DISTINCT staff_earnings.order_id) AS sales FROM staff_earnings
          LEFT JOIN order_items ON order_items.id = order_item_id
        WHERE outlet_id = :outlet AND business_date >= :from AND business_date <= :to AND staff_earnings.kind <> 'tip'
          AND (:staff IS NULL OR staff_id = :staff) AND (:item IS NULL OR item_id = :item)
        GROUP BY business_date`,
        { outlet: outlet.id, from, to, staff: staff_id ?? null, item: item_id ?? null },
      );
      const sales = (isToday: boolean) =>
        days
          .filter(({ business_date }) => (business_date === today) === isToday)
          .reduce((sum, day) => sum + day.sales, 0);
      // MAX over no rows still gives one row, with a null in it: whoever was never paid gets
      // `owed_from` null.
      const [paid] = db.select<{ at: string | null }>(
        'SELECT MAX(paid_at) AS at FROM staff_payouts WHERE outlet_id = :outlet AND voided_at IS NULL AND (:staff IS NULL OR service_staff_id = :staff)',
        { outlet: outlet.id, staff: staff_id ?? null },
      );
      const owed_from = paid?.at ? businessDate(outlet, paid.at) : null;
      return { from, past_sales: sales(false), today_sales: sales(true), owed_from };
    },
  );

  route.post(
    '/v1/outlets/:outlet_id/commission/settings',
    {
      who: { can: 'service.commission.manage' },
      body: SaveCommissionSettings,
      answer: OutletCommission,
    },
    (call) => {
      const { db, params, body } = call;
      const { client_event_id: _id, based_on_id, confirm_backdate: _confirmed, ...rules } = body;
      const outlet = serviceOutlet(db, params.outlet_id);
      const versions = db.list(commissionSettings, { outlet_id: outlet.id }).sort(byVersion);
      // Somebody else has changed the deal since this one was read.
      const newest = [...versions].sort((one, other) => one.seq - other.seq).at(-1);
      // A save must name a version that exists, unless there is none yet. If it names an older
      // one, it passes only where the newest starts after the new deal: with the newest from
      // 2026-05-01, a deal from 2026-04-01 goes in and one from 2026-05-01 is refused.
      const seen = versions.find(({ id }) => id === based_on_id);
      if (
        (newest && !seen) ||
        (seen && newest!.seq !== seen.seq && newest!.effective_from <= rules.effective_from)
      )
        refuse(409, 'commission_settings_changed');
      // Without a default kind the value must be 0, as for 'none'.
      checkValue(rules.default_kind ?? 'none', rules.default_value, 'default_value');
      checkValue(rules.asisten_kind, rules.asisten_value, 'asisten_value');
      checkValue(rules.goods_kind, rules.goods_value, 'goods_value');
      const seq = (newest?.seq ?? 0) + 1;
      // Stored before `changed` checks the start day, so a refusal there has to undo this row.
      // Otherwise the next save with the same `based_on_id` could be refused as outdated.
      db.insert(commissionSettings, { ...rules, outlet_id: outlet.id, seq });
      return changed(call, outlet.id);
    },
  );

  route.post(
    '/v1/outlets/:outlet_id/commission/rates',
    { who: { can: 'service.commission.manage' }, body: SaveCommissionRates, answer: OutletCommission },
    (call) => {
      const { db, params, body } = call;
      const outlet_id = serviceOutlet(db, params.outlet_id).id;
      const { effective_from } = body;
      // A null id becomes the text 'null', so a rate for everybody and one for a single person on
      // the same item are different scopes.
      const scopes = new Set(body.rates.map(({ staff_id, item_id }) => `${staff_id} ${item_id}`));
      if (scopes.size < body.rates.length) refuse(422, 'commission_scope_duplicate');
      // The 0 covers an outlet without rates. If the highest is 4, three new rates get 5, 6 and 7.
      let seq = Math.max(0, ...db.list(commissionRates, { outlet_id }).map((rate) => rate.seq));
      for (const rate of body.rates) {
        const { staff_id, item_id, kind, value } = rate;
        if (!staff_id && !item_id) refuse(422, 'commission_scope_invalid');
        // Somebody unknown and somebody of another outlet are refused alike, as neither has this
        // `outlet_id`.
        if (staff_id && db.find(serviceStaff, staff_id)?.outlet_id !== outlet_id)
          refuse(422, 'staff_unknown');
        if (item_id && !db.find(items, item_id)) refuse(422, 'item_unknown');
        checkValue(kind, value, 'value');
        seq += 1;
        db.insert(commissionRates, { ...rate, outlet_id, effective_from, seq });
      }
      return changed(call, outlet_id);
    },
  );
});

function serviceOutlet(db: Db, id: string) {
  const outlet = db.get(outlets, id);
  return outlet.vertical === 'service' ? outlet : refuse(422, 'outlet_not_service');
}

/**
 * Percentages are in hundredths: 10_000 is the whole price, 500 is 5 percent. Both ends of a range
 * are allowed, and a kind that isn't in the table is refused before its value is looked at.
 */
function checkValue(kind: string, value: number, field: string): void {
  const most = { percent: 10_000, fixed: HIGHEST_FIXED, none: 0 }[kind];
  if (most === undefined) refuse(422, 'commission_kind_invalid', { fields: [field] });
  if (value < 0 || value > most) refuse(422, 'commission_value_invalid', { fields: [field] });
}

/** What people have earned since that day is worked out anew. */
function changed(
  { db, body, now, publish }: BusinessCall & { body: { effective_from: string; confirm_backdate?: boolean } },
  outletId: string,
): OutletCommission {
  const outlet = db.get(outlets, outletId);
  const today = businessDate(outlet, now);
  const { effective_from: from, confirm_backdate } = body;
  // Exactly 366 days back is still accepted, and confirming doesn't help beyond that.
  if (from < addDays(today, -MOST_DAYS_BACK)) {
    refuse(422, 'commission_effective_from_invalid', { fields: ['effective_from'] });
  }
  if (from < today && !confirm_backdate) refuse(422, 'commission_backdate_unconfirmed');
  // A deal from a later day changes no earnings yet. One from today does: sales closed earlier
  // today are counted again.
  if (from <= today) {
    const since = businessDayStart(from, outletClock(outlet)).toISOString();
    const sold = `outlet_id = :outlet AND closed_at >= :since AND status = 'closed' ORDER BY sequence`;
    countEarnings(db, db.where(orders, sold, { outlet: outletId, since }));
  }
  publish(outletId, { kind: 'antrian_changed' });
  return commissionOf(db, outletId, today);
}

function commissionOf(db: Db, outlet_id: string, today: string): OutletCommission {
  const settings = db.list(commissionSettings, { outlet_id }).sort(byVersion);
  const rates = db.list(commissionRates, { outlet_id }).sort(byVersion);
  // The rates come sorted by version, so a later one replaces an earlier one of the same person
  // and item. With versions from 1 January and 1 March, 15 February shows the January one; the
  // other appears in `history` alone.
  const current = new Map(
    rates
      .filter(({ effective_from }) => effective_from <= today)
      .map((rate) => [`${rate.staff_id} ${rate.item_id}`, rate]),
  );
  return {
    today,
    current: {
      settings: settings.filter(({ effective_from }) => effective_from <= today).at(-1) ?? null,
      rates: [...current.values()],
    },
    history: { settings, rates },
  };
}
