/*
 * Keeps an outlet's rules on members, such as what the door does and how many days before an end a
 * reminder goes out, and lets them be read and changed. outletRules gets the usual values and
 * gives back the functions that the rest goes through. A change takes the short path unless it
 * speaks of kursus_pemda_licensed: that answer needs a second right, is copied to the other
 * outlets and, if true, alters the catalog as well.
 */
import { MemberSettings, MemberSettingsChange } from '@meradin/wire/membership/memberSettings';
import { changeItem, items } from '../catalog/itemRows.ts';
import { refuseRight } from '../core/mayCall.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outletRules } from '../outlet/outletRules.ts';
import { outlets } from '../outlet/outlets.ts';

const rules = outletRules('member_settings', {
  schema: MemberSettings,
  usual: {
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
    kursus_pemda_licensed: null,
    version: 0,
  },
  stale: 'member_settings_changed',
  steps: {
    'nobody has been asked about the licence': 'UPDATE member_settings SET kursus_pemda_licensed = NULL',
  },
});
export const memberSettingsOf = rules.of;
export const memberSettingsRows = rules.rows;
export const changeMemberSettings = rules.change;

const path = '/v1/outlets/:outlet_id/member-settings';
const answer = MemberSettings;

export const memberSettingsRoutes = resource('member_settings', (route) => {
  route.get(
    path,
    { who: { everybody: 'The door and the receipt follow them.', devices: ['cashier'] }, answer },
    ({ db, params }) => rules.of(db, db.get(outlets, params.outlet_id).id),
  );

  route.patch(
    path,
    { who: { can: 'settings.outlet.manage' }, body: MemberSettingsChange, answer, tells: 'settings_changed' },
    ({ db, params, body, can, publish }) => {
      // Undefined means that the body leaves the field out. Null is an answer like true and false,
      // and goes to the other outlets too.
      const isLicensed = body.kursus_pemda_licensed;
      if (isLicensed === undefined) return rules.change(db, params.outlet_id, body);
      if (!can('settings.tax.edit')) refuseRight('settings.tax.edit');
      const changed = rules.change(db, params.outlet_id, body);
      answerForOthers(db, params.outlet_id!, isLicensed);
      if (isLicensed) {
        freeCoursesOfPpn(db);
        publish(null, { kind: 'catalog_changed' });
      }
      return changed;
    },
  );
});

/** The outlets of a business sell the same courses. */
function answerForOthers(db: Db, outletId: string, kursus_pemda_licensed: boolean | null): void {
  // The version is read from each outlet just before its change, since the caller has named only
  // that of their own.
  for (const { id } of db.list(outlets)) {
    if (id !== outletId)
      rules.change(db, id, { kursus_pemda_licensed, expected_version: rules.of(db, id).version });
  }
}

/**
 * Only member items billed as monthly_due change. Nothing here puts apply_ppn back when the answer
 * turns to false or null.
 */
function freeCoursesOfPpn(db: Db): void {
  for (const { id, member } of db.list(items, { kind: 'member' })) {
    if (member?.billing === 'monthly_due') changeItem(db, id, { apply_ppn: false });
  }
}
