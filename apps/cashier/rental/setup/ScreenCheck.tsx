/*
 * Sums up the draft before the commit: units, price range and opening hours, each with a button to
 * change it. Units and prices lead back to their screens through onStep, while the hours are
 * edited here in a sheet. Below that come the tax card and the packages on offer. Nothing of the
 * draft is copied into local state; changes go through editSetup, and the texts are worked out
 * anew from the draft on each render.
 */
import { effectiveWindows } from '@meradin/domain/rental/setup/draftKinds';
import { rentalPackagePriceRange } from '@meradin/domain/rental/setup/packagePrice';
import type { RentalSetupDraft } from '@meradin/domain/rental/setup/setupDraft';
import { useState } from 'react';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { priceRange } from '../settings/home/homeTexts';
import { hm } from '../tariff/tariffText';
import { draftPrices } from './draftPrices';
import { HoursSheet } from './HoursSheet';
import { editSetup, setHours } from './setupStore';
import { kindName, whatFooter } from './setupTexts';
import { TaxCard } from './TaxCard';

/**
 * The draft is only read here. Writing to it directly would bypass the store.
 */
interface ScreenCheckProps {
  draft: RentalSetupDraft;
  /** The outlet collects the tax already. */
  isTaxSettled: boolean;
  /**
   * Takes the wizard's step numbers, which start at 1: 1 for the units and 2 for the prices.
   */
  onStep: (step: number) => void;
}

/** The last screen: everything once more, and what only the owner can know. */
export function ScreenCheck({ draft, isTaxSettled, onStep }: ScreenCheckProps) {
  const t = useT();
  const locale = useLocale();
  const [editsHours, setEditsHours] = useState(false);
  // The buttons all carry the same visible word, so the label for screen readers adds what each of
  // them changes.
  const change = (onPress: () => void, about: string) => (
    <GhostButton accessibilityLabel={`${t('rental.setup.what.change')} ${about}`} onPress={onPress}>
      {t('rental.setup.what.change')}
    </GhostButton>
  );
  const prices = draft.kinds.map(({ kind }) => {
    // Gathers the amounts of a kind across its rows. Rows without cells add nothing, the last
    // column is left out, and a cell without an amount vanishes because flatMap flattens the empty
    // list. An amount of 0 stays in.
    const amounts = draftPrices(draft, kind, t, locale).rows.flatMap(({ cells }) =>
      (cells ?? []).slice(0, -1).flatMap(({ amount }) => amount ?? []),
    );
    const range = priceRange([Math.min(...amounts), Math.max(...amounts)]);
    // A single kind needs no name in front of its range; with two or more the name tells the
    // ranges apart.
    return draft.kinds.length > 1 ? `${kindName(draft, kind, t)} ${range}` : range;
  });
  // The row shows the first day's hours. Except in the mode '24h' the draft has to hold at least
  // one day, which the assertions below take for granted.
  const [day] = draft.hours.days;
  const hours =
    draft.hours.mode === '24h'
      ? t('rental.outlet.hours.allDay')
      : `${hm(day!.open_min, locale)}–${hm(day!.close_min, locale, true)}`;
  return (
    <>
      <SettingsCard>
        <SettingsRow label={t('rental.setup.check.units')} desc={whatFooter(draft, t)} controlEnd>
          {change(() => onStep(1), t('rental.setup.check.units'))}
        </SettingsRow>
        <SettingsRow label={t('rental.setup.check.prices')} desc={prices.join(' · ')} controlEnd>
          {change(() => onStep(2), t('rental.setup.check.prices'))}
        </SettingsRow>
        <SettingsRow label={t('rental.outlet.hours.title')} desc={hours} last controlEnd>
          {change(() => setEditsHours(true), t('rental.outlet.hours.title'))}
        </SettingsRow>
      </SettingsCard>
      <TaxCard draft={draft} isSettled={isTaxSettled} />
      {packagesOf(draft).length > 0 && <PackagesCard draft={draft} />}
      {editsHours && (
        <HoursSheet
          hours={draft.hours}
          onClose={() => setEditsHours(false)}
          onApply={(next) => {
            // The draft changes only when the sheet is applied. Closing the sheet leaves the hours
            // as they were.
            editSetup((now) => setHours(now, next));
            setEditsHours(false);
          }}
        />
      )}
    </>
  );
}

/** One that promises food has to wait until somebody says which item of the menu that is. */
const packagesOf = ({ packages }: RentalSetupDraft) =>
  packages.filter(({ missingItems }) => missingItems.length === 0);

/**
 * Lists just the packages that are ready to sell, each with a switch. The caller leaves the card
 * out when there are none, so no empty card appears.
 */
function PackagesCard({ draft }: { draft: RentalSetupDraft }) {
  const t = useT();
  const packages = packagesOf(draft);
  return (
    <SettingsCard title={t('rental.setup.packages.title')} desc={t('rental.setup.packages.sub')}>
      {packages.map(({ key, name, price, normal, on, paidMin, kelasKey, ...sale }, index) => {
        // Worked out only for a package with paid minutes; otherwise range stays falsy. A range
        // from 50000 to 60000 is shown as such. If both ends are 50000 it says nothing new, and
        // the row shows the price, together with the normal one if that is higher.
        const range = paidMin && rentalPackagePriceRange(effectiveWindows(draft, kelasKey), sale, paidMin);
        return (
          <ToggleRow
            key={key}
            label={name}
            desc={
              // What it costs otherwise depends on the hour, too.
              range && range[0] < range[1]
                ? priceRange(range)
                : normal > price
                  ? t('rental.setup.packages.price', { price: fmtIDR(price), normal: fmtNum(normal) })
                  : fmtIDR(price)
            }
            last={index === packages.length - 1}
            value={on}
            onChange={(chosen) =>
              editSetup((next) => {
                // Looks the package up by key, because the list on screen is filtered. If the
                // draft's first package is held back, index 0 on screen is index 1 in the draft.
                next.packages.find((each) => each.key === key)!.on = chosen;
              })
            }
          />
        );
      })}
    </SettingsCard>
  );
}
