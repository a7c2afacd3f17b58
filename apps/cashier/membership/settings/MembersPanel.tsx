/*
 * Describes an outlet's membership settings as cards of rules and leaves drawing, loading and
 * saving them to RulesPanel. The field names are those of the settings that fetchMemberSettings
 * and patchMemberSettings deal in. Two things are not fixed: the door rules depend on whether
 * check-in is on, and the choice of a registration fee comes from the catalogue.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { fetchMemberSettings, patchMemberSettings } from '../../api/membership/memberSettings';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { RulesPanel } from '../../kit/settings/RulesPanel';

/**
 * Shared by the rules for expired memberships and for those not yet started, so a choice added
 * here appears in both.
 */
const DOOR = ['refuse_offer_renewal', 'pin_override', 'allow_flag'];

/**
 * Shown only while checkin_enabled is on. The window for duplicates is in minutes, and its limit
 * of 1440 is one whole day.
 */
const DOOR_RULES = [
  { field: 'scan_auto_in', type: 'toggle', hasDesc: true },
  { field: 'door_expired', type: 'choice', options: DOOR },
  { field: 'door_not_started', type: 'choice', options: DOOR },
  { field: 'duplicate_window_min', type: 'count', max: 1440, unit: 'rules.minutes', hasDesc: true },
  { field: 'expiring_days', type: 'count', max: 90, unit: 'rules.days', none: 'rules.never' },
] as const;

/** How an outlet treats its members: at the door, on paper, and when their time runs out. */
export function MembersPanel() {
  const t = useT();
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  // What may serve as the registration fee of a course: any known item that is not itself a
  // membership, a package or a bundle. An empty list of bundle slots counts as no bundle, since
  // its length of 0 is falsy.
  const fees = [...knownItemsById.values()]
    .filter(({ member, paket, bundle_slots }) => !member && !paket && !bundle_slots?.length)
    .map((item) => ({ id: item.id, label: pickName(item, locale) }));
  // The cards are a function of the settings, so the door rules come and go with checkin_enabled.
  // byWhatsApp marks the messages card as a whole but only a single rule among the courses,
  // because the due day and the payment note hold without any message being sent.
  return (
    <RulesPanel
      prefix="mbr.set"
      fetch={fetchMemberSettings}
      patch={patchMemberSettings}
      cards={({ checkin_enabled: hasDoor }) => [
        {
          icon: I.Scan,
          title: 'door',
          rules: [
            { field: 'checkin_enabled', type: 'toggle', hasDesc: true },
            ...(hasDoor ? DOOR_RULES : []),
          ],
        },
        {
          icon: I.Print,
          title: 'paper',
          rules: [
            { field: 'print_card_on_sale', type: 'toggle' },
            { field: 'print_checkin_slip', type: 'toggle' },
            { field: 'member_no_prefix', type: 'text', hasDesc: true },
          ],
        },
        {
          icon: I.Send,
          title: 'messages',
          byWhatsApp: true,
          rules: [
            {
              field: 'reminder_days_before',
              type: 'count',
              max: 60,
              unit: 'rules.daysBefore',
              none: 'rules.never',
            },
            {
              field: 'expired_message_days_after',
              type: 'count',
              max: 90,
              unit: 'rules.daysAfter',
              none: 'rules.never',
            },
          ],
        },
        {
          icon: I.Receipt,
          title: 'courses',
          rules: [
            { field: 'spp_due_day', type: 'count', max: 31, unit: 'mbr.set.ofMonth', hasDesc: true },
            {
              field: 'spp_stop_notice_day',
              type: 'count',
              max: 31,
              unit: 'mbr.set.ofMonth',
              none: 'mbr.set.anyDay',
              hasDesc: true,
            },
            {
              field: 'spp_reminder_days_before',
              type: 'count',
              max: 28,
              unit: 'rules.daysBefore',
              none: 'rules.never',
            },
            {
              field: 'spp_overdue_days_after',
              byWhatsApp: true,
              type: 'count',
              max: 60,
              unit: 'rules.daysAfter',
              none: 'rules.never',
            },
            { field: 'spp_payment_note', type: 'text', hasDesc: true },
            {
              field: 'kursus_registration_item_id',
              type: 'pick',
              options: [{ id: '', label: t('mbr.set.noFee') }, ...fees],
              hasDesc: true,
            },
          ],
        },
      ]}
    />
  );
}
