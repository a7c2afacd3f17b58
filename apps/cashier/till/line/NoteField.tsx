import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { appendNoteChip, clampLineNote, hasNotePart, LINE_NOTE_MAX_CHARS } from '../../order/lineNote';
import { useRecentNotes } from '../../order/recentNotes';

/** What the guest asks for: typed, or tapped when others have asked for it lately. */
export function NoteField({ note, onChange }: { note: string; onChange: (note: string) => void }) {
  const t = useT();
  const recent = useRecentNotes();
  const vertical = useTillOutlet()?.vertical;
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
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 8 },
  recent: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: { maxWidth: '100%' },
});
