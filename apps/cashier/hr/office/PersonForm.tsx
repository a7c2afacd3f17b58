/*
 * Keeps what is typed about an employee apart from what is saved, and draws the fields for it. The
 * caller runs usePersonForm and hands its result to PersonForm as form. Each edit goes through
 * change into a partial record laid over the saved values. Only the fields that still differ once
 * they are tidied reach onSave, and the save button is there only while there are some.
 */
import type { Employee } from '@meradin/wire/hr/employees';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { changeEmployee } from '../../api/hr/office';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { readPhone } from '../../session/signin/readPhone';
import { useOutletsToRun } from '../../session/useOwnOutlets';

/** What somebody types about a person; it outlives the pages that are opened in between. */
export function usePersonForm(employee: Employee) {
  // Null becomes an empty string, both for the text fields and so that an emptied field compares
  // equal to one that was never filled.
  const saved = {
    name: employee.name,
    nickname: employee.nickname ?? '',
    phone_e164: employee.phone_e164 ?? '',
    job_title: employee.job_title ?? '',
    outlet_ids: employee.outlet_ids,
  };
  type Field = keyof typeof saved;
  // Only that: what another device has changed since stays as it is there.
  const [typed, setTyped] = useState<Partial<typeof saved>>({});
  const unsaved = (Object.keys(typed) as Field[]).filter((field) => !isSame(typed[field], saved[field]));
  // Setting state while rendering makes React render again at once, and the length check ends
  // that, because afterwards both counts are equal. With { nickname: 'Bud' } typed and 'Bud' come
  // back as saved, unsaved is empty and the entry is dropped, so the field follows the saved value
  // from then on.
  if (unsaved.length < Object.keys(typed).length) setTyped(only(unsaved, typed));
  const draft = { ...saved, ...typed };
  // Null means that no number was entered, which is allowed; isWhole fails only on a number that
  // readPhone calls invalid.
  const phone = draft.phone_e164.trim() ? readPhone(draft.phone_e164) : null;
  // As the server keeps it: what was just saved is no change, however it was typed.
  const whole = {
    name: draft.name.trim(),
    nickname: draft.nickname.trim(),
    phone_e164: phone?.e164 ?? '',
    job_title: draft.job_title.trim(),
    outlet_ids: draft.outlet_ids,
  };
  // Compared a second time, now tidied: 'Rani ' typed over 'Rani' is in unsaved, so the space
  // stays in the field, but it isn't in changed and brings up no save button.
  const changed = unsaved.filter((field) => !isSame(whole[field], saved[field]));
  // An emptied phone number goes out as null, while whole holds an empty string for it so that it
  // can be compared with saved.
  return {
    draft,
    // Merges into the latest state rather than the rendered one, so two changes before the next
    // render both count.
    change: (part: typeof typed) => setTyped((now) => ({ ...now, ...part })),
    isChanged: changed.length > 0,
    isWhole: whole.name !== '' && whole.outlet_ids.length > 0 && phone?.valid !== false,
    changes: only(changed, { ...whole, phone_e164: phone?.e164 ?? null }),
  };
}

/**
 * Compares by content, as outlet_ids may be a new array with the same ids. Order counts: ['a',
 * 'b'] and ['b', 'a'] are different.
 */
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * Copies just the named fields; with no fields the result is an empty object.
 */
const only = <Whole extends object>(fields: readonly (keyof Whole)[], whole: Whole): Partial<Whole> =>
  Object.fromEntries(fields.map((field) => [field, whole[field]])) as Partial<Whole>;

export function PersonForm(props: {
  form: ReturnType<typeof usePersonForm>;
  onSave: (changes: Parameters<typeof changeEmployee>[1]) => void;
}) {
  const { draft, change, isChanged, isWhole, changes } = props.form;
  const t = useT();
  const outlets = useOutlets();
  const toRun = useOutletsToRun();
  // Touches only the outlet that was pressed, so an assigned outlet that has no chip here stays in
  // the list.
  const toggle = (outlet: string) =>
    change({
      outlet_ids: draft.outlet_ids.includes(outlet)
        ? draft.outlet_ids.filter((one) => one !== outlet)
        : [...draft.outlet_ids, outlet],
    });
  return (
    <>
      <TextField
        value={draft.name}
        onChangeText={(text) => change({ name: text })}
        accessibilityLabel={t('hr.people.name')}
        placeholder={t('hr.people.name')}
        maxLength={80}
      />
      <View style={styles.pair}>
        <View style={styles.grow}>
          <TextField
            value={draft.nickname}
            onChangeText={(text) => change({ nickname: text })}
            accessibilityLabel={t('hr.people.nickname')}
            placeholder={t('hr.people.nickname')}
            maxLength={40}
          />
        </View>
        <View style={styles.grow}>
          <TextField
            value={draft.phone_e164}
            onChangeText={(text) => change({ phone_e164: text })}
            accessibilityLabel={t('hr.people.phone')}
            placeholder={t('hr.people.phone')}
            keyboardType="phone-pad"
            maxLength={20}
          />
        </View>
      </View>
      <TextField
        value={draft.job_title}
        onChangeText={(text) => change({ job_title: text })}
        accessibilityLabel={t('hr.people.job')}
        placeholder={t('hr.people.job')}
        maxLength={60}
      />
      {outlets.length > 1 && (
        <View style={styles.chips}>
          {toRun.map((outlet) => (
            <SelectChip
              key={outlet.id}
              label={outlet.name}
              selected={draft.outlet_ids.includes(outlet.id)}
              onPress={() => toggle(outlet.id)}
            />
          ))}
        </View>
      )}
      {isChanged && (
        <PrimaryCta label={t('common.save')} disabled={!isWhole} onPress={() => props.onSave(changes)} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', gap: 8 },
  grow: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
