/*
 * Asks whether the outlet collects the regional tax and, if so, at what rate for each category it
 * rents out. The choice, the rates and the registration text live in local state, and nothing
 * reaches the draft until apply sends it all in one putOps call. Cancelling therefore leaves the
 * draft untouched. The typed text is the one source for the rates: rateOf parses it anew for the
 * check, for the example under each field and for the data that is sent.
 */
import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { rentalPajakStatus, rentalRentedCategoryIds } from '@meradin/domain/rental/setup/pajakStatus';
import { parseTaxPct } from '@meradin/domain/rental/setup/taxPercent';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../../api/http/serverClock';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { TextField } from '../../../kit/form/TextField';
import { fmtIDR } from '../../../kit/format/money';
import { percentDigits } from '../../../kit/format/percent';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Note } from '../../../kit/settings/Note';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { SubText } from '../../../kit/text/Text';
import { ApplyButton } from '../../ApplyButton';
import { putOps } from '../draftStore';
import { pajakExample } from './taxExample';

/**
 * Settings are untyped, so null, a missing key or a number turns into an empty field.
 */
const textOf = (value: unknown) => (typeof value === 'string' ? value : '');

/** Whether guests pay the regional tax on rented time, and how much of it for each kind of rental. */
export function PajakHiburanSheet(props: {
  config: RentalConfig;
  outlet: RentalOutlet;
  onClose: () => void;
}) {
  const t = useT();
  const { config, outlet, onClose } = props;
  // Categories that this outlet doesn't rent out are neither shown nor written, even if outlet.tax
  // still has a row for them.
  const rented = rentalRentedCategoryIds(config, outlet.id);
  const categories = config.categories.filter(({ id }) => rented.includes(id));
  // A status of 'notCollecting' goes before the stored switch. If neither gives an answer the
  // choice stays '', no option is selected, and the sheet can't be applied until somebody decides.
  const [choice, setChoice] = useState<'yes' | 'no' | ''>(() => {
    const { kind } = rentalPajakStatus(config, outlet.id);
    return kind === 'notCollecting' ? 'no' : outlet.settings['pajak_hiburan_collect'] === true ? 'yes' : '';
  });
  const [npwpd, setNpwpd] = useState(textOf(outlet.settings['npwpd']));
  // Keyed by category id and filled once, when the sheet opens, so a later change of the outlet
  // doesn't overwrite what is being typed. A stored 0 is left out: it is what apply writes when no
  // tax is collected, and shown as a rate it would look like an answer.
  const [typed, setTyped] = useState<Record<string, string>>(() =>
    Object.fromEntries(
      outlet.tax
        .filter(({ pajak_hiburan_bp }) => pajak_hiburan_bp > 0)
        .map(({ category_id, pajak_hiburan_bp }) => [category_id, percentDigits(pajak_hiburan_bp)]),
    ),
  );
  // Null stands for text that can't be used as a rate. It blocks applying and hides the example
  // for that category.
  const rateOf = (id: string) => parseTaxPct(typed[id] ?? '');
  // 'no' needs no rates, so unfinished text in a hidden field doesn't stand in the way. 'yes'
  // needs one for each category shown; with no categories at all, every() is true and the choice
  // is enough.
  const isComplete =
    choice === 'no' || (choice === 'yes' && categories.every(({ id }) => rateOf(id) !== null));

  // Collecting writes a confirmed rate for each category shown. Not collecting writes an
  // unconfirmed 0 just where no row exists: with a row for A and none for B, only B is written and
  // A keeps its rate. The ! after rateOf rests on isComplete, which keeps the button off while a
  // rate is null.
  const apply = () => {
    const collect = choice === 'yes';
    // Spreads the stored settings first, so that the other keys stay in the data. The npwpd is
    // sent with either choice, and a blank one becomes null.
    const settings = { ...outlet.settings, pajak_hiburan_collect: collect, npwpd: npwpd.trim() || null };
    // Looks at whether a row exists and not at its rate, so a stored 0 counts as well.
    const stored = new Set(outlet.tax.map(({ category_id }) => category_id));
    putOps(
      { op: 'outlet_settings.put', data: { outlet_id: outlet.id, settings } },
      ...categories
        // A rate that is known already may be needed again.
        .filter(({ id }) => collect || !stored.has(id))
        .map(({ id }) => ({
          op: 'outlet_tax.put' as const,
          data: {
            outlet_id: outlet.id,
            category_id: id,
            pajak_hiburan_bp: collect ? rateOf(id)! : 0,
            bapenda_confirmed: collect,
          },
        })),
    );
    onClose();
  };
  return (
    <ModalSheet
      width={560}
      title={t('rental.home.outlet.pajak')}
      subtitle={t('rental.setup.tax.sub')}
      onClose={onClose}
      footer={
        <>
          <GhostButton onPress={onClose}>{t('common.cancel')}</GhostButton>
          <ApplyButton disabled={!isComplete} onPress={apply} />
        </>
      }
    >
      <Segmented
        full
        value={choice}
        onChange={(next) => setChoice(next as typeof choice)}
        options={[
          { id: 'yes', label: t('rental.pajakSheet.collect') },
          { id: 'no', label: t('rental.pajakSheet.notCollect') },
        ]}
      />
      {choice === 'yes' && (
        <View>
          {categories.map(({ id, name }) => {
            // Worked out again with each keystroke, so the example follows the text. pajakExample
            // may also have nothing to show, and the row then goes without a description.
            const bp = rateOf(id);
            const example = bp === null ? null : pajakExample(config, outlet, id, bp, clockNow());
            return (
              <SettingsRow
                key={id}
                label={name}
                desc={
                  example
                    ? t('rental.pajakSheet.example', {
                        total: fmtIDR(example.total),
                        tax: fmtIDR(example.tax),
                      })
                    : undefined
                }
                controlEnd
              >
                <View style={styles.percent}>
                  <TextField
                    mono
                    suffix="%"
                    value={typed[id] ?? ''}
                    maxLength={5}
                    keyboardType="decimal-pad"
                    accessibilityLabel={t('rental.pajakSheet.rate', { name })}
                    onChangeText={(text) => setTyped({ ...typed, [id]: text })}
                  />
                </View>
              </SettingsRow>
            );
          })}
          <View style={styles.field}>
            <SubText style={styles.label}>{t('rental.pajakSheet.npwpd')}</SubText>
            <TextField
              value={npwpd}
              maxLength={40}
              accessibilityLabel={t('rental.pajakSheet.npwpd')}
              onChangeText={setNpwpd}
            />
          </View>
          <Note>{t('rental.pajakSheet.confirm')}</Note>
        </View>
      )}
    </ModalSheet>
  );
}

/**
 * The fixed width keeps the percent fields in line under each other, however long the category
 * names are.
 */
const styles = StyleSheet.create({
  percent: { width: 110 },
  field: { gap: 6, paddingVertical: 12 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
