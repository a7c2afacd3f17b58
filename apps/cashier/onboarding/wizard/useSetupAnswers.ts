/*
 * Merges the answers given so far with the stored outlet and with defaults into one object that
 * the setup's questions can show. The answered type and service charge are laid over the outlet
 * first, because the group, the tax example and the resulting outlet are worked out from that
 * copy. Nothing is saved here: the values are derived again whenever the hook runs.
 */
import { businessNameFault, isNpwp } from '@meradin/domain/outlet/businessName';
import { outletGroup } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { getPairing } from '../../api/device/pairing';
import { typeSetupHours, useTypeSetups } from '../../api/outlet/typeSetups';
import { getCourtSport, getOfficialName } from '../../api/payment/receiptConfig';
import { cachedTenantDisplayName } from '../../api/session/me';
import { peekCachedTables } from '../../api/tables/tables';
import { useOfferedOrderTypes } from '../../cart/orderTypes';
import { useT } from '../../i18n/I18nProvider';
import { zoneOf } from '../../kit/settings/ZoneRow';
import { taxAnswerChange } from '../tax/taxAnswers';
import { useTaxExample } from '../tax/useTaxExample';
import type { SetupAnswers } from './answers';

const USUAL = { opens_at: '08:00', closes_at: '22:00' };

export type SetupNow = ReturnType<typeof useSetupAnswers>;

/** What each question shows: the owner's answer, else what the business has already, else what is usual. */
export function useSetupAnswers(outlet: Outlet, answers: SetupAnswers) {
  const t = useT();
  const setups = useTypeSetups();
  const offered = useOfferedOrderTypes();
  const { type = outlet.business_type ?? '' } = answers;
  const asked: Outlet = {
    ...outlet,
    business_type: type,
    ...(answers.service && { default_service_charge_pct: answers.service }),
  };
  const example = useTaxExample(asked);
  // An answered profile replaces the stored one whole; their fields are not mixed.
  const profile = answers.profile ?? {
    business: cachedTenantDisplayName(getPairing()?.tenantId ?? '') || outlet.name,
    address: outlet.address_line1 ?? '',
    npwp: getOfficialName().npwp,
  };
  const nameFault = businessNameFault(profile.business);
  // Follows the answered type, so choosing another type can change the proposed hours, which show
  // only while neither an answer nor the outlet's own hours come first.
  const proposed = typeSetupHours(type);
  const usual = proposed ? { opens_at: proposed.openFrom, closes_at: proposed.openTo } : USUAL;
  const { opens_at, closes_at } = outlet;
  const isAllDay = opens_at === '' && closes_at === '';
  // One time without the other is not enough: the pair is then null, and unless hours were
  // answered, the usual ones show and needsHours is set. Seconds are cut off, 08:00:00 becoming
  // 08:00.
  const known =
    isAllDay || (opens_at && closes_at)
      ? { opens_at: opens_at.slice(0, 5), closes_at: closes_at.slice(0, 5) }
      : null;
  // An answer wins over what the example knows. With neither, tax is falsy, so setupFacts names no
  // tax, while isInclusive is still true because only 'added' makes it false.
  const tax = answers.tax ?? (example.known && { answer: example.known, keepsItems: true });
  return {
    type,
    /** The sign-up has asked. Below what the receipt says, there is a way to mend it. */
    isTypeKnown: !answers.type && !!outlet.business_type,
    group: outletGroup(asked),
    profile,
    problems: {
      ...(nameFault && { business: t(`setup.profile.${nameFault}`) }),
      ...(!isNpwp(profile.npwp) && { npwp: t('error.code.npwpInvalid') }),
    },
    usual,
    hours: answers.hours ?? known ?? usual,
    /** Whose device is set to another country has to say it, and may think again. */
    zone: answers.zone ?? (outlet.timezone ? undefined : zoneOf(outlet)),
    channels: answers.channels ?? {
      dinein: offered.includes('dinein'),
      takeaway: offered.includes('takeaway'),
    },
    tables: {
      count: answers.tables?.count ?? peekCachedTables(outlet.id)?.length ?? 0,
      ids: answers.tables?.ids ?? [],
    },
    sport: answers.sport ?? getCourtSport(),
    usualPayMode: setups?.pay_modes.types[type],
    /** Nobody has said yet when it is open. */
    needsHours: !answers.hours && !known,
    example,
    tax,
    isInclusive: tax?.answer !== 'added',
    /** As its receipts will be. */
    asAnswered: {
      ...asked,
      address_line1: profile.address,
      ...(answers.payMode && { pay_mode: answers.payMode }),
      ...(answers.tax && taxAnswerChange(asked, answers.tax.answer).outlet),
    } as Outlet,
  };
}
