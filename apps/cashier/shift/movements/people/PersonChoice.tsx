/*
 * Turns a tap on a listed person or a typed name into a new purpose and hands it to the parent,
 * which holds the only state. The rows come from useAdvancePeople, and choiceOf tells which of
 * them is marked. Each change is built from the kind and the person's fields alone, so an id from
 * an earlier choice can't stay behind.
 */
import type { MovementPurpose } from '@meradin/wire/shift/tillMovements';
import { StyleSheet } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { TextField } from '../../../kit/form/TextField';
import { fmtNum } from '../../../kit/format/money';
import { MutedText } from '../../../kit/text/Text';
import { Choices } from '../Choices';
import { choiceOf, personIdOf, useAdvancePeople } from './useAdvancePeople';

/** Who takes money in advance, or pays it back. */
export function PersonChoice(props: {
  purpose: MovementPurpose;
  onChange: (purpose: MovementPurpose) => void;
  disabled: boolean;
}) {
  const t = useT();
  const { purpose, onChange, disabled } = props;
  const { kind, person_name = '' } = purpose;
  // Set only for somebody with an id; the text field then stays empty although the purpose carries
  // their name too.
  const chosenId = personIdOf(purpose);
  // For a repayment, whoever owes most comes first.
  const people = useAdvancePeople(kind === 'staff_advance_repayment');
  return (
    <>
      <Choices
        of={people.map(({ id, name: label, owedMinor = 0 }) => ({
          id,
          label,
          trailing: owedMinor > 0 && (
            <MutedText style={styles.owed}>{t('pg.owedTpl', { amount: fmtNum(owedMinor) })}</MutedText>
          ),
        }))}
        chosen={choiceOf(purpose)}
        disabled={disabled}
        onPick={(id) => onChange({ kind, ...people.find((each) => each.id === id)!.person })}
      />
      <TextField
        value={chosenId ? '' : person_name}
        onChangeText={disabled ? undefined : (name) => onChange({ kind, person_name: name })}
        placeholder={t('pg.otherPerson')}
        accessibilityLabel={t('pg.otherPerson')}
        maxLength={80}
        purpose="personName"
      />
    </>
  );
}

const styles = StyleSheet.create({ owed: { fontSize: 13, lineHeight: 18, fontWeight: '500' } });
