/*
 * Edits the note of a line by typing or by tapping recent notes, with an allergy checkbox where it
 * applies. Text and chips both report through `onChange`, and the parent holds the note. The
 * allergy is a flag of its own and never becomes part of the text.
 */
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { appendNoteChip, clampLineNote, hasNotePart, LINE_NOTE_MAX_CHARS } from '../../order/lineNote';
import { useRecentNotes } from '../../order/recentNotes';
import { useTillKind } from '../../order/tillKind';
import { ChoiceButton } from './ChoiceButton';

/**
 * What the guest asks for: typed, or tapped when others have asked for it lately. Whoever cooks must not take an allergy
 * for a wish, so it has a mark of its own.
 */
export function NoteField(props: {
  /**
   * Decides which recent notes are offered.
   */
  itemId: string;
  note: string;
  onChange: (note: string) => void;
  allergy?: boolean;
  /** Missing where nothing is cooked. */
  onAllergy?: (allergy: boolean) => void;
}) {
  const { note, onChange, allergy = false, onAllergy } = props;
  const t = useT();
  const recent = useRecentNotes(props.itemId);
  // The allergy mark needs this as well as `onAllergy`; the weighing sheet passes no handler and
  // so never shows it.
  const { hasRounds } = useTillKind();
  const vertical = useTillOutlet()?.vertical;
  // A tapped chip is appended and then clamped, because `maxLength` limits typing and this text
  // isn't typed. A chip already in the note is disabled, so it can't be added twice.
  return (
    <View style={styles.field}>
      <TextField
        purpose="note"
        value={note}
        onChangeText={onChange}
        maxLength={LINE_NOTE_MAX_CHARS}
        placeholder={t(shopKey(vertical, 'lineNote.placeholder'))}
        accessibilityLabel={t('lineNote.title')}
      />
      {recent.length > 0 && (
        <View style={styles.recent}>
          {recent.map((chip) => (
            <SelectChip
              key={chip}
              label={chip}
              selected={false}
              disabled={hasNotePart(note, chip)}
              onPress={() => onChange(clampLineNote(appendNoteChip(note, chip)))}
              style={styles.chip}
            />
          ))}
        </View>
      )}
      {onAllergy && hasRounds && (
        <ChoiceButton
          role="checkbox"
          label={t('lineEditor.allergy')}
          amount={0}
          chosen={allergy}
          onPress={() => onAllergy(!allergy)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 8 },
  recent: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: { maxWidth: '100%' },
});
