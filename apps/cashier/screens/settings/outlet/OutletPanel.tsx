/*
 * Shows and edits the profile of the business and of the outlet the till belongs to. Stored values
 * are flattened into one profile, a section draft holds the edits, and save splits the changes
 * again between the tenant and the outlet. Opening hours take a path of their own, because a
 * change to them may also move the end of the business day. The receipt preview reads from the
 * draft, so it follows the typing before anything is saved.
 */
import { type ContactLocale, contactLocale } from '@meradin/domain/contact/contactLocale';
import { OUTLET_TEXT_MAX } from '@meradin/domain/outlet/outletFaults';
import { type OutletZone, proposedDayEnd } from '@meradin/domain/outlet/timeZone';
import { openingHoursOf } from '@meradin/domain/rental/setup/openingHours';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { getPairing } from '../../../api/device/pairing';
import { patchOutlet } from '../../../api/outlet/outlets';
import { typeSetupHours } from '../../../api/outlet/typeSetups';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { getOfficialName, patchTenant } from '../../../api/payment/receiptConfig';
import { peekRentalOutlet } from '../../../api/rental/rentalConfig';
import { cachedTenantDisplayName, useMeAccess } from '../../../api/session/me';
import { useT } from '../../../i18n/I18nProvider';
import { TextAreaField } from '../../../kit/form/TextAreaField';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { Field, FieldGrid } from '../../../kit/settings/Field';
import { HourRow } from '../../../kit/settings/HourRow';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { ZoneRow, zoneOf } from '../../../kit/settings/ZoneRow';
import { useReceiptConfig } from '../../../payment/useReceiptConfig';
import { useIsOwner } from '../../../session/permissions/useCan';
import { useEverywhere } from '../../../shell/useEverywhere';
import { BlindCountSettingCard } from '../../../stock/count/BlindCountSettingCard';
import { useSectionDraft } from '../useSectionDraft';
import { NewOutletButton } from './NewOutlet';
import { type OpeningHours, OpeningRows, USUAL_HOURS } from './OpeningRows';
import { ReceiptHead } from './ReceiptHead';
import { useHoldsPapers } from './useHoldsPapers';

/**
 * The form's own shape, in plain strings where an empty one stands for a missing value. The first
 * three fields belong to the tenant, the others to the outlet.
 */
interface Profile extends OpeningHours {
  business: string;
  legalName: string;
  npwp: string;
  name: string;
  phone: string;
  address: string;
  dayEnd: string;
  zone: OutletZone;
  /** Of messages to customers. */
  language: ContactLocale;
}

const MESSAGE_LANGUAGES: { id: ContactLocale; label: string }[] = [
  { id: 'id', label: 'Indonesia' },
  { id: 'en', label: 'English' },
  { id: 'zh', label: '中文' },
];

/**
 * The day end when the outlet has none stored, and also when the hours propose none.
 */
const MIDNIGHT = '00:00';

export function OutletPanel() {
  const outlet = useTillOutlet();
  return outlet ? <OutletProfile outlet={outlet} /> : null;
}

/** What the business and this outlet are called, where they are, and when they are open. */
function OutletProfile({ outlet }: { outlet: Outlet }) {
  const t = useT();
  useMeAccess();
  const isOwner = useIsOwner();
  const holdsPapers = useHoldsPapers();
  const everywhere = useEverywhere();
  const brand = useReceiptConfig();
  const official = getOfficialName();
  // Two equal hours are how an outlet that is open all day is stored; the form shows them as two
  // empty strings.
  const isNeverClosed = outlet.opens_at === outlet.closes_at;
  // What the draft is compared with. The day end is cut to hours and minutes, so a stored
  // '02:00:00' reads '02:00' like the value of an hour row; otherwise the row's warning would show
  // without a change.
  const saved: Profile = {
    business: cachedTenantDisplayName(getPairing()?.tenantId ?? ''),
    legalName: official.legal_name,
    npwp: official.npwp,
    name: outlet.name,
    phone: outlet.phone ?? '',
    address: outlet.address_line1 ?? '',
    opens: (!isNeverClosed && outlet.opens_at) || '',
    closes: (!isNeverClosed && outlet.closes_at) || '',
    dayEnd: outlet.day_end_cutoff_time?.slice(0, 5) || MIDNIGHT,
    zone: zoneOf(outlet),
    language: contactLocale(outlet.message_locale ?? null),
  };
  // Undefined means untouched, while an empty string is a real change, so a cleared phone number
  // is sent. The tenant is written first: if that fails, the error goes up and the outlet is not
  // written.
  const save = async ({ business, legalName, npwp, ...place }: Partial<Profile>) => {
    if (business !== undefined || legalName !== undefined || npwp !== undefined)
      await patchTenant({ display_name: business, legal_name: legalName, npwp });
    const { name, phone, address, opens, closes, dayEnd, zone, language } = place;
    // Turns the form's names into those of the wire. Fields that were not edited stay undefined
    // here.
    const change = {
      name,
      phone,
      address_line1: address,
      opens_at: opens,
      closes_at: closes,
      day_end_cutoff_time: dayEnd,
      timezone: zone,
      message_locale: language,
    };
    // When the business name alone has changed, each value here is undefined and no outlet request
    // is made.
    if (Object.values(change).some((value) => value !== undefined)) await patchOutlet(outlet.id, change);
  };
  // One hour as a string is enough to count as said, even an empty one; null or undefined in both
  // means nobody has stated the hours yet.
  const isOpenSaid = typeof (outlet.opens_at ?? outlet.closes_at) === 'string';
  // While the hours are unsaid, the day end that follows from the type of business counts as a
  // proposal too, so editHours may replace it. Once they are said this is undefined, which matches
  // no day end.
  const dayEndOfType = isOpenSaid ? undefined : proposedDayEnd(hoursOfType(outlet));
  const [draft, edit] = useSectionDraft(t('outletSettings.panel'), saved, save, ['business', 'name']);
  // Moves the day end along with the hours as long as it still looks like a proposal. Say the old
  // hours propose 02:00 and the new closing hour proposes 03:00: a day end of 00:00 or 02:00
  // becomes 03:00, while 04:30 was set by hand and stays. A new closing hour is always reason to
  // look; a new opening hour only if it changes the proposal.
  const editHours = (part: Partial<OpeningHours>) => {
    const { opens, closes, dayEnd } = { ...draft, ...part };
    // The first is taken from the draft before the change, the second from the merged hours. Both
    // are needed to tell a day end that was proposed from one that was chosen.
    const [before, proposed] = [proposedDayEnd(draft), proposedDayEnd({ opens, closes })];
    // Another opening hour says nothing of the night, whose sales would move.
    const isOfNight = part.closes !== undefined || proposed !== before;
    // Whoever has set it knows better.
    const isProposed = isOfNight && [MIDNIGHT, before, dayEndOfType].includes(dayEnd);
    // Spreading false adds no key, so a day end set by hand is left out of the edit. Where the new
    // hours propose nothing, the day end goes back to midnight.
    edit({ ...part, ...(isProposed && { dayEnd: proposed ?? MIDNIGHT }) });
  };
  return (
    <View style={styles.cards}>
      <SettingsCard icon={I.Store} title={t('outletSettings.names')} desc={t('outletSettings.namesDesc')}>
        <FieldGrid>
          <Field label={t('outletSettings.business')} hint={everywhere()}>
            <TextField
              value={draft.business}
              onChangeText={(business) => edit({ business })}
              accessibilityLabel={t('outletSettings.business')}
              maxLength={80}
            />
          </Field>
          <Field label={t('outletSettings.name')}>
            <TextField
              value={draft.name}
              onChangeText={(name) => edit({ name })}
              accessibilityLabel={t('outletSettings.name')}
              maxLength={80}
            />
          </Field>
          <Field flex label={t('outletSettings.phone')}>
            <TextField
              value={draft.phone}
              onChangeText={(phone) => edit({ phone })}
              accessibilityLabel={t('outletSettings.phone')}
              keyboardType="phone-pad"
              maxLength={OUTLET_TEXT_MAX.phone}
            />
          </Field>
          <Field flex label={t('outletSettings.address')}>
            <TextAreaField
              rows={2}
              value={draft.address}
              onChangeText={(address) => edit({ address })}
              accessibilityLabel={t('outletSettings.address')}
              maxLength={OUTLET_TEXT_MAX.address_line1}
            />
          </Field>
        </FieldGrid>
        <SettingsRow label={t('outletSettings.language')} desc={t('outletSettings.languageDesc')}>
          <Segmented
            options={MESSAGE_LANGUAGES}
            value={draft.language}
            onChange={(language) => edit({ language })}
          />
        </SettingsRow>
        <ReceiptHead
          brand={brand}
          place={{
            tenantName: draft.business,
            outletName: draft.name,
            outletAddress: draft.address,
            outletPhone: draft.phone,
          }}
        />
      </SettingsCard>
      {holdsPapers && (
        <SettingsCard
          icon={I.Shield}
          title={t('outletSettings.official')}
          desc={t('outletSettings.officialDesc')}
        >
          <FieldGrid>
            <Field label={t('outletSettings.legalName')}>
              <TextField
                value={draft.legalName}
                onChangeText={(legalName) => edit({ legalName })}
                placeholder={t('outletSettings.legalHint')}
                accessibilityLabel={t('outletSettings.legalName')}
                maxLength={200}
              />
            </Field>
            <Field label={t('outletSettings.npwp')} hint={t('outletSettings.npwpHint')}>
              <TextField
                value={draft.npwp}
                onChangeText={(npwp) => edit({ npwp })}
                accessibilityLabel={t('outletSettings.npwp')}
                keyboardType="number-pad"
                maxLength={25}
              />
            </Field>
          </FieldGrid>
        </SettingsCard>
      )}
      <SettingsCard icon={I.Clock} title={t('outletSettings.hours')}>
        <OpeningRows hours={draft} usual={() => hoursBefore(saved, outlet)} onChange={editHours} />
        <HourRow
          label={t('outletSettings.dayEnd')}
          value={draft.dayEnd}
          warning={draft.dayEnd === saved.dayEnd ? undefined : t('outletSettings.dayEndWarning')}
          onChange={(dayEnd) => edit({ dayEnd })}
        />
        <ZoneRow desc={t('outletSettings.zoneDesc')} zone={draft.zone} onChange={(zone) => edit({ zone })} />
      </SettingsCard>
      <BlindCountSettingCard />
      {isOwner && <NewOutletButton outlet={outlet} />}
    </View>
  );
}

/** What it was, or what the hours of its rentals say. */
function hoursBefore({ opens, closes }: Profile, outlet: Outlet): OpeningHours {
  // Reads the saved profile and not the draft, which is already empty when all day is switched
  // off. With 10:00 to 22:00 saved, switching all day on and off again brings those hours back.
  if (opens || closes) return { opens, closes };
  const rented = peekRentalOutlet(outlet.id)?.hours;
  // Tried in order: the hours of the rentals, then those usual for the type of business. Rentals
  // that aren't at hand count as an empty list.
  return openingHoursOf(rented ?? []) ?? hoursOfType(outlet);
}

/**
 * A type without setup hours of its own gets 08:00 to 21:00.
 */
function hoursOfType({ business_type }: Outlet): OpeningHours {
  const hours = typeSetupHours(business_type);
  return hours ? { opens: hours.openFrom, closes: hours.openTo } : USUAL_HOURS;
}

const styles = StyleSheet.create({ cards: { gap: 16 } });
