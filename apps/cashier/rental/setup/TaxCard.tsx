/*
 * Asks whether guests pay entertainment tax and at which rate for each kind. The answer isn't
 * stored as such but read back from three fields of the draft's tax, so choose and taxAnswerOf
 * have to agree on how these are set. If the outlet collects the tax already, the question is
 * dropped and the card behaves as if the answer were yes.
 */
import type { RentalSetupDraft } from '@meradin/domain/rental/setup/setupDraft';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { Note } from '../../kit/settings/Note';
import { Segmented } from '../../kit/settings/Segmented';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { Text } from '../../kit/text/Text';
import { editSetup } from './setupStore';
import { kindName } from './setupTexts';

/** Where most regions begin; the owner confirms what holds in theirs. */
const USUAL_PERCENT: Record<string, number> = { karaoke: 40 };
/**
 * Upper end of the stepper in whole percent; in the draft that is 7500.
 */
const MOST_PERCENT = 75;

/**
 * The unanswered state isn't among these; taxAnswerOf gives null for it.
 */
type Answer = 'yes' | 'no' | 'unknown';

/** Nobody has answered while tax is collected at no rate at all. */
export function taxAnswerOf({ tax }: RentalSetupDraft): Answer | null {
  // Has to come first: choosing 'unknown' also sets collect to false, which the next line would
  // take for a no.
  if (tax.unknown) return 'unknown';
  if (!tax.collect) return 'no';
  // Counts the entries and not their size, so a kind set to 0 percent still makes a yes.
  return Object.keys(tax.ratesBp).length > 0 ? 'yes' : null;
}

/** Whether guests pay entertainment tax on top, and how much. */
export function TaxCard({ draft, isSettled }: { draft: RentalSetupDraft; isSettled: boolean }) {
  const t = useT();
  // A settled outlet overrides whatever the draft would answer.
  const answer = isSettled ? 'yes' : taxAnswerOf(draft);
  const choose = (next: Answer) =>
    editSetup(({ tax, kinds }) => {
      // Sets all three fields at once so that no trace of the previous answer is left in them.
      tax.collect = next === 'yes';
      tax.unknown = next === 'unknown';
      // A yes fills in a starting rate for each kind, 40 * 100 = 4000 for karaoke and 10 * 100 =
      // 1000 for a kind not listed above. The other answers empty the rates.
      tax.ratesBp =
        next === 'yes'
          ? Object.fromEntries(kinds.map(({ kind }) => [kind, (USUAL_PERCENT[kind] ?? 10) * 100]))
          : {};
    });
  // Rates and confirmation appear only under a yes, so the question is the last row for any other
  // answer.
  return (
    <SettingsCard title={t('rental.setup.tax.title')} desc={t('rental.setup.tax.sub')}>
      {!isSettled && (
        <SettingsRow label={t('rental.setup.tax.question')} last={answer !== 'yes'}>
          <Segmented
            value={answer ?? ''}
            onChange={(next) => choose(next as Answer)}
            options={[
              { id: 'yes', label: t('rental.setup.tax.yes') },
              { id: 'no', label: t('rental.setup.tax.no') },
              { id: 'unknown', label: t('rental.setup.tax.unknown') },
            ]}
          />
        </SettingsRow>
      )}
      {answer === 'yes' &&
        draft.kinds.map(({ kind }) => (
          <SettingsRow key={kind} label={kindName(draft, kind, t)} controlEnd>
            <CountStepper
              count={(draft.tax.ratesBp[kind] ?? 0) / 100}
              max={MOST_PERCENT}
              onChange={(percent) =>
                editSetup(({ tax }) => {
                  // The draft holds hundredths of a percent: 40 on the stepper is stored as 4000
                  // and divided by 100 again for display. A kind without a rate shows 0.
                  tax.ratesBp[kind] = percent * 100;
                })
              }
            />
            <Text style={styles.percent}>%</Text>
          </SettingsRow>
        ))}
      {answer === 'yes' && (
        <ToggleRow
          last
          label={t('rental.setup.tax.confirmed')}
          desc={t('rental.setup.tax.confirmedSub')}
          value={draft.tax.bapendaChecked}
          onChange={(checked) =>
            editSetup(({ tax }) => {
              // Kept apart from the answer: picking yes fills in the rates but doesn't confirm
              // them.
              tax.bapendaChecked = checked;
            })
          }
        />
      )}
      {answer === 'unknown' && <Note tone="gold">{t('rental.setup.tax.unknownSub')}</Note>}
    </SettingsCard>
  );
}

const styles = StyleSheet.create({ percent: { fontSize: 16, lineHeight: 20, fontWeight: '600' } });
