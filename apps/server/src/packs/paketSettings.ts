import { Id } from '@meradin/wire/fields';
import { PaketSettings, PaketSettingsChange } from '@meradin/wire/packs/packages';
import Type from 'typebox';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';

const { outlet_id: _outlet, ...rules } = PaketSettings.properties;
/** By the id of the outlet; without a row it follows the usual rules. */
const paketSettings = table('paket_settings', Type.Object({ id: Id, ...rules }));
const USUAL = { customer_required: true, reminder_days_before: 7, version: 0 };

const path = '/v1/outlets/:outlet_id/paket-settings';
const answer = PaketSettings;

export const paketSettingsRoutes = resource('paket_settings', (route) => {
  route.get(path, { who: { can: 'sales.order.create' }, answer }, ({ db, params }) =>
    paketSettingsOf(db, db.get(outlets, params.outlet_id).id),
  );

  route.patch(
    path,
    { who: { can: 'settings.outlet.manage' }, body: PaketSettingsChange, answer, tells: 'settings_changed' },
    ({ db, params, body }) => {
      const { id } = db.get(outlets, params.outlet_id);
      const { expected_version, ...change } = body;
      const { outlet_id: _, ...before } = paketSettingsOf(db, id);
      if (before.version !== expected_version) refuse(409, 'paket_settings_changed');
      const after = { ...before, ...change, version: before.version + 1 };
      if (db.find(paketSettings, id)) db.update(paketSettings, id, after);
      else db.insert(paketSettings, { id, ...after });
      return paketSettingsOf(db, id);
    },
  );
});

export function paketSettingsOf(db: Db, outlet_id: string): PaketSettings {
  const { id: _, ...own } = db.find(paketSettings, outlet_id) ?? { id: '' };
  return { outlet_id, ...USUAL, ...own };
}
