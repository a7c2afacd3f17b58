import { Id } from '@meradin/wire/fields';
import { MemberSettings, MemberSettingsChange } from '@meradin/wire/membership/memberSettings';
import Type from 'typebox';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';

const { outlet_id: _outlet, ...rules } = MemberSettings.properties;
/** By the id of the outlet; without a row it follows the usual rules. */
export const memberSettings = table('member_settings', Type.Object({ id: Id, ...rules }));

export const USUAL_RULES: Omit<MemberSettings, 'outlet_id'> = {
  checkin_enabled: true,
  door_expired: 'refuse_offer_renewal',
  door_not_started: 'refuse_offer_renewal',
  duplicate_window_min: 60,
  scan_auto_in: true,
  print_checkin_slip: false,
  print_card_on_sale: false,
  member_no_prefix: 'M',
  expiring_days: 7,
  reminder_days_before: 3,
  expired_message_days_after: 0,
  spp_due_day: 10,
  spp_reminder_days_before: 3,
  spp_overdue_days_after: 0,
  kursus_registration_item_id: '',
  spp_stop_notice_day: 0,
  spp_payment_note: '',
  kursus_pemda_licensed: false,
  version: 0,
};

const path = '/v1/outlets/:outlet_id/member-settings';
const answer = MemberSettings;

export const memberSettingsRoutes = resource('member_settings', (route) => {
  route.get(
    path,
    { who: { everybody: 'The door and the receipt follow them.', devices: ['cashier'] }, answer },
    ({ db, params }) => memberSettingsOf(db, db.get(outlets, params.outlet_id).id),
  );

  route.patch(
    path,
    { who: { can: 'settings.outlet.manage' }, body: MemberSettingsChange, answer, tells: 'settings_changed' },
    ({ db, params, body }) => {
      const { id } = db.get(outlets, params.outlet_id);
      const { expected_version, ...change } = body;
      const { outlet_id: _, ...before } = memberSettingsOf(db, id);
      if (before.version !== expected_version) refuse(409, 'member_settings_changed');
      const after = { ...before, ...change, version: before.version + 1 };
      if (db.find(memberSettings, id)) db.update(memberSettings, id, after);
      else db.insert(memberSettings, { id, ...after });
      return memberSettingsOf(db, id);
    },
  );
});

export function memberSettingsOf(db: Db, outlet_id: string): MemberSettings {
  const { id: _, ...own } = db.find(memberSettings, outlet_id) ?? { id: '' };
  return { outlet_id, ...USUAL_RULES, ...own };
}
