import { PaketSettings, PaketSettingsChange } from '@meradin/wire/packs/packages';
import { resource } from '../core/resource.ts';
import { outletRules } from '../outlet/outletRules.ts';
import { outlets } from '../outlet/outlets.ts';

const rules = outletRules('paket_settings', {
  schema: PaketSettings,
  usual: { customer_required: true, reminder_days_before: 7, version: 0 },
  stale: 'paket_settings_changed',
});
export const paketSettingsOf = rules.of;
export const paketSettingsRows = rules.rows;

const path = '/v1/outlets/:outlet_id/paket-settings';
const answer = PaketSettings;

export const paketSettingsRoutes = resource('paket_settings', (route) => {
  route.get(path, { who: { can: 'sales.order.create' }, answer }, ({ db, params }) =>
    rules.of(db, db.get(outlets, params.outlet_id).id),
  );

  route.patch(
    path,
    { who: { can: 'settings.outlet.manage' }, body: PaketSettingsChange, answer, tells: 'settings_changed' },
    ({ db, params, body }) => rules.change(db, params.outlet_id, body),
  );
});
