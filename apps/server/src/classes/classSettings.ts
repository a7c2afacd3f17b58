/*
 * Keeps the class settings of each outlet, through the shared outletRules, and serves them over
 * two routes. Reading is open to everybody on a cashier device, while a change needs the right to
 * manage the outlet's settings.
 */
import { KelasSettings, KelasSettingsChange } from '@meradin/wire/classes/classes';
import { resource } from '../core/resource.ts';
import { outletRules } from '../outlet/outletRules.ts';
import { outlets } from '../outlet/outlets.ts';

/**
 * A change that outletRules finds out of date is refused under the name given as stale. The usual
 * values carry version 0.
 */
const rules = outletRules('class_settings', {
  schema: KelasSettings,
  usual: {
    horizon_weeks: 4,
    default_capacity: 12,
    checkin_marks_attendance: true,
    auto_attend_window_min: 60,
    auto_no_show: true,
    print_paket_use_slip: false,
    reminder_hours_before: 3,
    msg_cancelled: '',
    msg_promoted: '',
    msg_reminder: '',
    trial_scope: 'class',
    version: 0,
  },
  stale: 'class_settings_changed',
});
/**
 * Given out so that other code reads the settings through the same rules as the routes.
 */
export const classSettingsOf = rules.of;
export const classSettingsRows = rules.rows;

const path = '/v1/outlets/:outlet_id/class-settings';
const answer = KelasSettings;

export const classSettingsRoutes = resource('class_settings', (route) => {
  const who = { can: 'settings.outlet.manage' } as const;
  route.get(
    path,
    { who: { everybody: 'Tills print by them.', devices: ['cashier'] }, answer },
    ({ db, params }) => rules.of(db, db.get(outlets, params.outlet_id).id),
  );

  route.patch(
    path,
    { who, body: KelasSettingsChange, answer, tells: 'settings_changed' },
    ({ db, params, body }) => rules.change(db, params.outlet_id, body),
  );
});
