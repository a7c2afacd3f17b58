/*
 * Turns an outlet that has sold already into a service, in two steps. GET shows what would change,
 * what stands in the way and a version; POST takes that version back and goes ahead only if it
 * still fits. Both rely on the same helpers, `changesOf`, `upgradeBlockers` and `versionOf`, so
 * what the owner is shown and what is carried out follow the same rules.
 */
import { businessTypeFits } from '@meradin/domain/outlet/businessType';
import {
  ServiceUpgrade,
  ServiceUpgradeAnswer,
  ServiceUpgradeCheck,
  ServiceUpgradeQuery,
  type UpgradeBlocker,
} from '@meradin/wire/onboarding/serviceUpgrade';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { OPEN } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import { reservations } from '../booking/rows.ts';
import { changeItem, items } from '../catalog/itemRows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outletOf, outlets } from '../outlet/outlets.ts';
import { prepaidLots } from '../rental/prepaid/rows.ts';
import { archiveUnsold } from './archiveUnsold.ts';
import { becomeType } from './becomeType.ts';
import { changeBlockers, silentTills } from './changeBlockers.ts';

const who = { can: 'settings.outlet.vertical' } as const;
const path = '/v1/outlets/:outlet_id/service-upgrade';

/**
 * An outlet that has sold already becomes a service. What it sold stays as it was, dishes are services from now on, and
 * guests go on paying the same until the owner has answered the question about taxes again.
 */
export const serviceUpgradeRoutes = resource('service_upgrade', (route) => {
  route.get(
    path,
    { who, query: ServiceUpgradeQuery, answer: ServiceUpgradeCheck },
    ({ db, tenantId, params, query }) => {
      const outlet = db.get(outlets, params.outlet_id);
      // The type asked for comes before the outlet's own, and one that doesn't fit a service is
      // passed over. If neither fits, the result is undefined, and the outlet isn't eligible.
      const business_type = [query.business_type, outlet.business_type].find(
        (type) => type && businessTypeFits(type, 'service'),
      );
      const blockers = upgradeBlockers(db, outlet);
      const { dishes, unsold } = changesOf(db);
      return {
        already_service: outlet.vertical === 'service',
        eligible: blockers.length === 0 && business_type !== undefined,
        blockers,
        business_type: business_type ?? null,
        expected_version: versionOf(db, outlet),
        services: dishes.length,
        archived: unsold.length,
        silent_tills: silentTills(db, tenantId, outlet.id),
      };
    },
  );

  route.post(
    path,
    { who, tells: 'settings_changed', body: ServiceUpgrade, answer: ServiceUpgradeAnswer },
    (call) => {
      const { db, params, body, now, publish } = call;
      const before = db.get(outlets, params.outlet_id);
      // This has to come before the version check: the vertical is part of the version, so a
      // repeated request would otherwise be refused as stale.
      if (before.vertical === 'service') return { outlet: outletOf(db, before), services: 0, archived: 0 };
      if (!businessTypeFits(body.business_type, 'service')) refuse(422, 'vertical_mismatch');
      if (versionOf(db, before) !== body.expected_version) refuse(409, 'service_upgrade_stale');
      // Looked up again, because the version covers neither bills nor bookings: one may have been
      // opened since the check.
      const blockers = upgradeBlockers(db, before);
      if (blockers.length > 0) refuse(409, 'service_upgrade_blocked', { blockers });

      // Read once, before anything changes: as soon as a dish is a service, `changesOf` no longer
      // finds it, and the counts in the answer would be wrong.
      const { dishes, unsold } = changesOf(db);
      for (const { id } of dishes) changeItem(db, id, { kind: 'service' });
      archiveUnsold(db, unsold, now);
      const after = becomeType(call, before, 'service', body.business_type);
      publish(null, { kind: 'catalog_changed' });
      return { outlet: outletOf(db, after), services: dishes.length, archived: unsold.length };
    },
  );
});

/** No other outlet shares the menu: a service has its business for itself. */
function changesOf(db: Db) {
  // Archived items are neither changed nor counted. Goods are in neither list, so they stay as
  // they are.
  const sold = db.list(items, { archived_at: null });
  return {
    dishes: sold.filter(({ kind }) => kind === 'menu_item'),
    unsold: sold.filter(({ kind }) => kind === 'bundle'),
  };
}

/** Another one when somebody has changed what the owner was shown. */
function versionOf(db: Db, { vertical, business_type = '' }: Outlet): string {
  const { dishes, unsold } = changesOf(db);
  // A coffee shop with one dish and no bundles gives 'fnb:coffee_shop:1:0'. A second dish makes it
  // 'fnb:coffee_shop:2:0', and a request with the former is refused.
  return [vertical, business_type, dishes.length, unsold.length].join(':');
}

function upgradeBlockers(db: Db, outlet: Outlet): UpgradeBlocker[] {
  const { id: outlet_id } = outlet;
  // Open bills, reservations that are booked or seated, and prepaid lots not reversed add up to
  // one number: one bill and two reservations give a count of 3.
  const owed =
    db.list(orders, { outlet_id, status: OPEN }).length +
    db.list(reservations, { outlet_id, status: ['booked', 'seated'] }).length +
    db.list(prepaidLots, { outlet_id, reversed_at: null }).length;
  // Past sales block other changes of vertical, but this route exists for outlets that have them,
  // so that one blocker is dropped and the others stay.
  return [
    ...changeBlockers(db, outlet, 'service').flatMap((blocker) =>
      blocker.code === 'has_transactions' ? [] : [blocker],
    ),
    ...(owed > 0 ? [{ code: 'still_owed' as const, count: owed }] : []),
  ];
}
