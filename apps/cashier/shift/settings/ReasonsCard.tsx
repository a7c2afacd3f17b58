/*
 * Lists the outlet's preset reasons as one settings row per category, each with its presets as
 * removable chips and a button that opens a sheet for a new one. The card holds which category is
 * being added to; a row's button sets it and the sheet's onClose clears it. Neither adding nor
 * removing touches a list kept here: the rows read theirs through useReasonPresets, so a change
 * shows once that hook gives another list. Removing reports through the save status, while adding
 * shows its error inside the sheet.
 */
import type { ReasonCategory, ReasonPreset } from '@meradin/wire/outlet/reasonPresets';
import { useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { addReasonPreset, removeReasonPreset, useReasonPresets } from '../../api/outlet/reasonPresets';
import { getCachedExpenseCategories, subscribeExpenseCategories } from '../../api/shift/expenseCategories';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { heldStill } from '../../kit/form/heldStill';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { trackSave } from '../../kit/settings/saveStatus';
import { useSettingsLocked } from '../../kit/settings/settingsLock';
import { useEverywhere } from '../../shell/useEverywhere';
import { categoryLabel } from '../movements/purposes';

/**
 * The order here is the order of the rows, and the last entry is the one drawn with `last`.
 * Another entry also needs the texts `reasons.<kind>` and `reasons.example.<kind>`.
 */
const KINDS: readonly ReasonCategory[] = ['line_cancel', 'pay_out', 'pay_in', 'drop'];

/** The business's own reasons for cancelled lines and for cash that comes or goes. */
export function ReasonsCard() {
  const t = useT();
  const everywhere = useEverywhere();
  // Null means no sheet. The category itself is kept instead of a flag, so the sheet knows what it
  // adds to; it is mounted anew for each opening and so begins with empty fields.
  const [adding, add] = useState<ReasonCategory | null>(null);
  return (
    <SettingsCard title={t('reasons.title')} desc={everywhere(t('reasons.desc'))}>
      {KINDS.map((kind) => (
        <KindRow key={kind} kind={kind} last={kind === KINDS.at(-1)} onAdd={() => add(kind)} />
      ))}
      {adding && <ReasonSheet kind={adding} onClose={() => add(null)} />}
    </SettingsCard>
  );
}

function KindRow({ kind, last, onAdd }: { kind: ReasonCategory; last: boolean; onAdd: () => void }) {
  const t = useT();
  const isLocked = useSettingsLocked();
  // Without a list the row still shows its name and the add button, just no chips.
  const reasons = useReasonPresets(kind) ?? [];
  // Also read out with the add button, since the four buttons carry the same visible text.
  const name = t(`reasons.${kind}`);
  // The save status tells whether it worked; what is shown is what the server has.
  const remove = (reason: ReasonPreset) => trackSave(removeReasonPreset(reason)).catch(() => undefined);
  return (
    <SettingsRow label={name} last={last} controlEnd>
      <View style={styles.chips}>
        {reasons.map((reason) => (
          <SelectChip
            key={reason.id}
            selected
            disabled={isLocked}
            label={reason.label}
            accessibilityLabel={t('reasons.removeTpl', { name: reason.label })}
            trailing={<I.X size={14} />}
            onPress={() => void remove(reason)}
          />
        ))}
        <GhostButton
          icon={I.Plus}
          disabled={isLocked}
          accessibilityLabel={`${t('reasons.add')}, ${name}`}
          onPress={onAdd}
        >
          {t('reasons.add')}
        </GhostButton>
      </View>
    </SettingsRow>
  );
}

function ReasonSheet({ kind, onClose }: { kind: ReasonCategory; onClose: () => void }) {
  const t = useT();
  const [label, setLabel] = useState('');
  // Undefined while no expense category is picked; pressing the selected chip again goes back to
  // that.
  const [expense, setExpense] = useState<string>();
  // While isFixed holds, the text field has no change handler and the chips are disabled, so the
  // form can't drift from what was handed to send.
  const { isFixed, isBusy, error, send } = useOneWrite(null);
  // May be empty or not there at all; then a pay_out reason is saved without the choice being
  // offered.
  const expenses = useSyncExternalStore(subscribeExpenseCategories, getCachedExpenseCategories);
  // An expense that isn't picked is left out as a key, not sent as undefined: " Gas " alone
  // becomes { category: 'pay_out', label: 'Gas' }.
  const preset = { category: kind, label: label.trim(), ...(expense && { expense_category_id: expense }) };
  // The client_event_id comes from send, not from here. Closing is handed over as well instead of
  // being called after it, so that the sheet can stay and show the error.
  const save = () =>
    send((client_event_id) => addReasonPreset({ client_event_id, ...preset }), null, onClose);
  return (
    <ButtonSheet
      title={t('reasons.new')}
      subtitle={t(`reasons.${kind}`)}
      busy={isBusy}
      onClose={onClose}
      label={t('common.save')}
      disabled={label.trim() === ''}
      onPress={() => void save()}
    >
      <View style={[styles.form, isFixed && heldStill]}>
        <TextField
          value={label}
          maxLength={60}
          placeholder={t(`reasons.example.${kind}`)}
          accessibilityLabel={t('reasons.new')}
          onChangeText={isFixed ? undefined : setLabel}
        />
        {kind === 'pay_out' && (expenses ?? []).length > 0 && (
          <FormPart label={t('reasons.expense')}>
            <View style={styles.kinds}>
              {(expenses ?? []).map((each) => (
                <SelectChip
                  key={each.id}
                  label={categoryLabel(each, t)}
                  selected={each.id === expense}
                  disabled={isFixed}
                  onPress={() => setExpense(each.id === expense ? undefined : each.id)}
                />
              ))}
            </View>
          </FormPart>
        )}
      </View>
      {error !== null && <Note tone="danger">{error}</Note>}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  chips: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 8 },
  form: { gap: 16 },
  kinds: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
