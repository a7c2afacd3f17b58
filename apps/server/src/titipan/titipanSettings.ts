/*
 * Keeps the titipan settings that an outlet has chosen and serves them for reading and for partial
 * changes. A change is checked against the shared schema, merged over the stored row and written
 * back whole; an outlet without a row reads as an empty object.
 */
import { Id } from '@meradin/wire/fields';
import { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import Type, { type TSchema } from 'typebox';
import { Check } from 'typebox/value';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';

/** One row for each outlet that has chosen something, with the outlet's id. */
export const titipanSettings = table(
  'titipan_settings',
  Type.Object({ id: Id, settings: Type.Record(Type.String(), Type.Unknown()) }),
  { remembers: 'tills' },
);

const path = '/v1/outlets/:outlet_id/titipan-settings';
const answer = TitipanSettings;
/** Checked field by field, so that the refusal names each wrong one. */
const body = Type.Record(Type.String(), Type.Unknown());

export const titipanSettingsRoutes = resource('titipan_settings', (route) => {
  route.get(path, { who: { canWithPin: 'sales.order.create' }, answer }, ({ db, params }) => {
    const { id } = db.get(outlets, params.outlet_id);
    return db.find(titipanSettings, id)?.settings ?? {};
  });

  route.patch(
    path,
    { who: { can: 'settings.outlet.manage' }, body, answer, tells: 'settings_changed' },
    ({ db, params, body }) => {
      const { id } = db.get(outlets, params.outlet_id);
      // New values win over stored ones, and names not mentioned stay as they were. A refusal in
      // checked comes before the write, so one wrong field leaves the row untouched.
      const settings = { ...db.find(titipanSettings, id)?.settings, ...checked(body) };
      db.put(titipanSettings, { id, settings });
      return settings;
    },
  );
});

function checked(change: Record<string, unknown>): TitipanSettings {
  const schemas: Record<string, TSchema> = TitipanSettings.properties;
  // Unknown names are dropped, not refused. Looking at own properties keeps a name such as
  // 'toString' from passing as a field.
  const known = Object.entries(change).filter(([name]) => Object.hasOwn(schemas, name));
  const wrong = known.filter(([name, value]) => !Check(schemas[name]!, value));
  if (wrong.length > 0) refuse(422, 'titipan_settings_invalid', { fields: wrong.map(([name]) => name) });
  return Object.fromEntries(known);
}
