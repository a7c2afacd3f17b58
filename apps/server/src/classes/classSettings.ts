import { KelasSettings, KelasSettingsChange } from '@meradin/wire/classes/classes';
import { Id } from '@meradin/wire/fields';
import Type from 'typebox';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';

const { outlet_id: _outlet, ...rules } = KelasSettings.properties;
/** By the id of the outlet; without a row it follows the usual rules. */
const classSettings = table('class_settings', Type.Object({ id: Id, ...rules }));

const USUAL: Omit<KelasSettings, 'outlet_id'> = {
  horizon_weeks: 4,
  checkin_marks_attendance: true,
  auto_attend_window_min: 60,
  auto_no_show: true,
  reminder_hours_before: 3,
  ...{ msg_cancelled: '', msg_promoted: '', msg_reminder: '', trial_scope: 'class' },
  version: 0,
};

const path = '/v1/outlets/:outlet_id/class-settings';
const answer = KelasSettings;

export const classSettingsRoutes = resource('class_settings', (route) => {
  route.get(path, { who: { can: 'settings.outlet.manage' }, answer }, ({ db, params }) =>
    classSettingsOf(db, db.get(outlets, params.outlet_id).id),
  );

  route.patch(
    path,
    { who: { can: 'settings.outlet.manage' }, body: KelasSettingsChange, answer, tells: 'settings_changed' },
    ({ db, params, body }) => {
      const { id } = db.get(outlets, params.outlet_id);
      const { expected_version, ...change } = body;
      const { outlet_id: _, ...before } = classSettingsOf(db, id);
      if (before.version !== expected_version) refuse(409, 'class_settings_changed');
      const after = { ...before, ...change, version: before.version + 1 };
      if (db.find(classSettings, id)) db.update(classSettings, id, after);
      else db.insert(classSettings, { id, ...after });
      return classSettingsOf(db, id);
    },
  );
});

export function classSettingsOf(db: Db, outlet_id: string): KelasSettings {
  const { id: _, ...own } = db.find(classSettings, outlet_id) ?? { id: '' };
  return { outlet_id, ...USUAL, ...own };
}
