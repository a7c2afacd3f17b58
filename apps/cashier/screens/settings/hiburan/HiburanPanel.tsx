/*
 * Lets staff set the entertainment tax of an outlet: a rate for each category, what else the tax
 * covers, and what the receipt calls it. The outlet is found first, then its saved tax is loaded,
 * and the form is drawn only once both are there. The form keeps a draft of changes over the saved
 * values. Rates are edited through one number pad, for a single category or for all taxed ones,
 * and each edit is stored as a difference from the saved rates, so that rates saved elsewhere are
 * not overwritten.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../../api/http/serverClock';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useCatalog } from '../../../catalog/useCatalog';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { ShowMoreRow } from '../../../kit/controls/ShowMoreRow';
import { TextField } from '../../../kit/form/TextField';
import { percentOfBp } from '../../../kit/format/percent';
import { I } from '../../../kit/icons/I';
import { useListWindow } from '../../../kit/load/useListWindow';
import { PadEntrySheet } from '../../../kit/pad/PadEntrySheet';
import { padTextOf, padValue } from '../../../kit/pad/padValue';
import { Field, FieldGrid } from '../../../kit/settings/Field';
import { LoadError } from '../../../kit/settings/LoadError';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { SkeletonRows } from '../../../kit/settings/SkeletonRows';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { useSectionDraft } from '../useSectionDraft';
import {
  editsOf,
  type HiburanRow,
  hiburanRows,
  type SetRates,
  withAllRates,
  withEdits,
  withRate,
} from './hiburanRows';
import { type EditedTax, useHiburanTax } from './useHiburanTax';

/** What regions ask for at most, in percent. */
const MOST = 75;
/**
 * The first label also stands in when the draft holds one that isn't in this list, so the order
 * matters.
 */
const LABELS = ['Pajak Hiburan', 'PBJT Hiburan'] as const;
/**
 * So many rows are drawn at first; with 55 categories, 15 wait behind the row that shows more.
 */
const AT_FIRST = 40;

/**
 * The key makes another outlet mount a new form, so no loaded tax, draft or open pad is carried
 * from one outlet to the next.
 */
export function HiburanPanel() {
  const outlet = useTillOutlet();
  return outlet ? <OutletHiburan key={outlet.id} outlet={outlet} /> : null;
}

function OutletHiburan({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const { found, retry, save } = useHiburanTax(outlet.id);
  // 'failed' is a non-empty string and would pass the truthiness test below, so it has to be
  // caught first. What remains is either the loaded tax or null while it is read.
  if (found === 'failed') {
    return <LoadError message={t('hiburan.failed')} onRetry={retry} />;
  }
  return found ? <HiburanForm outlet={outlet} {...found} save={save} /> : <SkeletonRows />;
}

/** Which services are entertainment by the region's rules, and what guests pay for that. */
function HiburanForm(props: {
  outlet: Outlet;
  /**
   * Its `rates` hold edits and not rates: they start empty, and null marks a category that is
   * taxed no more.
   */
  edited: EditedTax;
  /** As they are saved. */
  rates: SetRates;
  save: (changes: Partial<EditedTax>) => Promise<void>;
}) {
  const t = useT();
  const locale = useLocale();
  const { categoriesById } = useCatalog();
  const [draft, edit] = useSectionDraft(t('hiburan.panel'), props.edited, props.save);
  const [typing, setTyping] = useState<HiburanRow | 'all' | null>(null);
  // The rates as they would be after saving. All that is drawn and edited below starts from these
  // and not from `props.rates`, or earlier edits in the same draft would be lost.
  const rates = withEdits(props.rates, draft.rates);
  // Takes the whole set of rates and keeps only what differs from the saved one. A confirmed 4000
  // changed to 3500 and back to 4000 is still an edit, because the new rate has lost its
  // confirmation.
  const editRates = (next: SetRates) => edit({ rates: editsOf(props.rates, next) });
  const rows = hiburanRows([...categoriesById.values()], rates, locale);
  const { shown, hiddenCount, showMore } = useListWindow(rows, AT_FIRST, '');
  // Untaxed rows drop out here. A rate of 0 is still a rate and stays in, since the test is for a
  // missing object and not for its number.
  const taxed = rows.flatMap(({ rate }) => rate ?? []);
  // True for an empty list as well, which doesn't show: the toggle is drawn only when something is
  // taxed.
  const areConfirmed = taxed.every(({ confirmedAt }) => confirmedAt !== null);
  // Undefined while the pad sets all rates, null while it is closed, otherwise the row as it was
  // when it was tapped.
  const row = typing === 'all' ? undefined : typing;

  // Switching on stamps only the rates without a confirmation, with the time of the server clock,
  // and leaves earlier dates as they are. Switching off clears the date of every rate.
  const confirm = (on: boolean) =>
    editRates(
      Object.fromEntries(
        Object.entries(rates).map(([id, rate]) => [
          id,
          { ...rate, confirmedAt: on ? (rate.confirmedAt ?? new Date(clockNow()).toISOString()) : null },
        ]),
      ),
    );

  // The button for all rates needs at least two taxed rows, as with one the row's own button does
  // the same. The pad is mounted only while `typing` is set, so it takes its title and first value
  // from the row that was tapped.
  return (
    <View style={styles.cards}>
      <SettingsCard
        icon={I.Percent}
        title={t('hiburan.rates')}
        desc={t('hiburan.ratesDesc')}
        right={
          taxed.length > 1 && (
            <GhostButton onPress={() => setTyping('all')}>{t('hiburan.setAll.open')}</GhostButton>
          )
        }
      >
        {shown.map((each) => (
          <SettingsRow key={each.id} label={each.name} controlEnd>
            <GhostButton
              icon={each.rate ? undefined : I.Plus}
              accessibilityLabel={`${each.name} ${each.rate ? percentOfBp(each.rate.bp) : t('settings.tax.off')}`}
              onPress={() => setTyping(each)}
            >
              {each.rate ? percentOfBp(each.rate.bp) : t('hiburan.add')}
            </GhostButton>
          </SettingsRow>
        ))}
        <ShowMoreRow count={hiddenCount} onPress={showMore} />
        {taxed.length > 0 && (
          <ToggleRow
            label={t('hiburan.confirmed')}
            desc={t('hiburan.confirmedDesc')}
            value={areConfirmed}
            onChange={confirm}
            last
          />
        )}
      </SettingsCard>
      <SettingsCard title={t('hiburan.covers')}>
        <ToggleRow
          label={t('hiburan.goods')}
          desc={t('hiburan.goodsDesc')}
          value={draft.include_goods}
          onChange={(include_goods) => edit({ include_goods })}
        />
        <ToggleRow
          label={t('hiburan.service')}
          value={draft.on_service_charge}
          onChange={(on_service_charge) => edit({ on_service_charge })}
        />
        <ToggleRow
          label={t('hiburan.ppn')}
          desc={t('hiburan.ppnDesc')}
          value={draft.ppn_on_hiburan_lines}
          onChange={(ppn_on_hiburan_lines) => edit({ ppn_on_hiburan_lines })}
          last
        />
      </SettingsCard>
      <SettingsCard title={t('hiburan.paper')}>
        <SettingsRow label={t('hiburan.label')} controlEnd>
          <Segmented
            options={LABELS.map((id) => ({ id, label: id }))}
            value={LABELS.find((label) => label === draft.receipt_label) ?? LABELS[0]}
            onChange={(receipt_label) => edit({ receipt_label })}
          />
        </SettingsRow>
        <FieldGrid>
          <Field flex label={t('hiburan.npwpd')} hint={t('hiburan.npwpdHint')}>
            <TextField
              value={draft.npwpd}
              onChangeText={(npwpd) => edit({ npwpd })}
              accessibilityLabel={t('hiburan.npwpd')}
              maxLength={30}
            />
          </Field>
        </FieldGrid>
      </SettingsCard>
      {typing && (
        <PadEntrySheet
          open
          mode="percent"
          max={MOST}
          decimals={2}
          zeroOk
          icon={I.Percent}
          title={row?.name ?? t('hiburan.setAll.title')}
          subtitle={props.outlet.name}
          initial={row?.rate && padTextOf(row.rate.bp / 100)}
          replaceOnType
          primaryLabel={t('hiburan.apply')}
          secondary={
            row?.rate && {
              label: t('hiburan.stop'),
              onPress() {
                // Without a number the category leaves the rates altogether, and the draft records
                // null for it. Typing 0 is different: the category stays listed with a rate of 0.
                editRates(withRate(rates, row.id, undefined));
                setTyping(null);
              },
            }
          }
          onClose={() => setTyping(null)}
          onSubmit={(text) => {
            // From percent to basis points: 12.5 becomes 1250. Rounding is needed because 1.1 *
            // 100 is 110.00000000000001 in floating point. An entry that gives no number counts as
            // 0.
            const bp = Math.round((padValue(text) ?? 0) * 100);
            // Setting all touches only categories that already have a rate; it doesn't start
            // taxing the others. Either way a rate that stays the same keeps its confirmation.
            editRates(row ? withRate(rates, row.id, bp) : withAllRates(rates, bp));
            setTyping(null);
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 } });
