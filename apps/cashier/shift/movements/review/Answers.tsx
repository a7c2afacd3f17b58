/*
 * Lets someone say what a pay-out was for: first the kind, then a category, a transfer target or a
 * person. Changing the kind only swaps the choices below it and reports nothing. A pick, or a
 * typed name that is saved, goes to onAnswer as a whole purpose, and saving it is up to the
 * caller. Which kind is in view and the name being typed are the only state held here.
 */
import { TRANSFER_TARGETS } from '@meradin/domain/shift/payOuts';
import type { MovementPurpose } from '@meradin/wire/shift/tillMovements';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ExpenseCategory } from '../../../api/shift/expenseCategories';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { Segment, SegmentTrack } from '../../../kit/controls/Segment';
import { TextField } from '../../../kit/form/TextField';
import { personIdOf, useAdvancePeople } from '../people/useAdvancePeople';
import { categoryLabel, PURPOSES, type PurposeKind } from '../purposes';
import { AnswerGrid } from './AnswerGrid';

interface AnswersProps {
  categories: readonly ExpenseCategory[];
  columns: number;
  /** What was answered before. */
  chosen: MovementPurpose | undefined;
  disabled: boolean;
  /**
   * Gets the kind together with its detail, so it can be saved without asking further.
   */
  onAnswer: (purpose: MovementPurpose) => void;
}

/** What the cash may have been for. The first tap that says it all is the answer. */
export function Answers({ categories, columns, chosen, disabled, onAnswer }: AnswersProps) {
  const t = useT();
  // Read only when this is first shown, so a later change of the earlier answer doesn't move the
  // segment. The caller gives each question its own key to start afresh. No earlier answer, or an
  // opening float, begins at 'expense'.
  const [kind, setKind] = useState<PurposeKind>(
    (chosen?.kind !== 'opening_float' && chosen?.kind) || 'expense',
  );
  const grid = { columns, disabled };
  return (
    <View style={styles.answers}>
      <SegmentTrack role="radiogroup">
        {PURPOSES.pay_out!.map((each) => (
          <Segment
            key={each}
            role="radio"
            label={t(`pg.kind.${each}`)}
            selected={each === kind}
            disabled={disabled}
            onPress={() => setKind(each)}
            style={styles.fill}
          />
        ))}
      </SegmentTrack>
      {kind === 'expense' && (
        <AnswerGrid
          {...grid}
          answers={categories.map((category) => ({ id: category.id, label: categoryLabel(category, t) }))}
          chosen={chosen?.category_id}
          onPick={(category_id) => onAnswer({ kind, category_id })}
        />
      )}
      {kind === 'transfer' && (
        <AnswerGrid
          {...grid}
          answers={TRANSFER_TARGETS.map((id) => ({ id, label: t(`pg.to.${id}`) }))}
          chosen={chosen?.to}
          onPick={(to) => onAnswer({ kind, to })}
        />
      )}
      {kind === 'staff_advance' && <People {...grid} chosen={chosen} onAnswer={onAnswer} />}
    </View>
  );
}

/**
 * Offers the people already known, and a field for anyone else. A known person is sent with the
 * fields of their record, a typed one with nothing but the trimmed name, and a blank name can't be
 * saved.
 */
function People({ columns, disabled, chosen, onAnswer }: Omit<AnswersProps, 'categories'>) {
  const t = useT();
  // The tapped id is looked up in this same list that the grid was made from, so the search for it
  // always finds someone.
  const people = useAdvancePeople(false);
  // Lost when another kind is chosen, because that takes People off the screen.
  const [name, setName] = useState('');
  // Being a const, it has the exact type 'staff_advance', which the purposes built below need.
  const kind = 'staff_advance';
  return (
    <>
      <AnswerGrid
        columns={columns}
        disabled={disabled}
        answers={people.map(({ id, name: label }) => ({ id, label }))}
        chosen={chosen && personIdOf(chosen)}
        onPick={(id) => onAnswer({ kind, ...people.find((each) => each.id === id)!.person })}
      />
      <View style={styles.other}>
        <View style={styles.fill}>
          <TextField
            value={name}
            onChangeText={disabled ? undefined : setName}
            placeholder={t('pg.otherPerson')}
            accessibilityLabel={t('pg.otherPerson')}
            maxLength={80}
            purpose="personName"
          />
        </View>
        <GhostButton
          disabled={disabled || name.trim() === ''}
          onPress={() => onAnswer({ kind, person_name: name.trim() })}
        >
          {t('common.save')}
        </GhostButton>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  answers: { gap: 12 },
  fill: { flex: 1, minWidth: 0 },
  other: { flexDirection: 'row', gap: 8 },
});
