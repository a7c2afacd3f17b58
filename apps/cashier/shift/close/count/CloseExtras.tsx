import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { TextField } from '../../../kit/form/TextField';
import { Press } from '../../../kit/Press';
import { SwitchTrack } from '../../../kit/settings/ToggleSwitch';
import { Text } from '../../../kit/text/Text';
import type { CloseShiftFlow } from '../useCloseShift';

const MOST_LETTERS = 500;

/** What goes with a count: a word to the owner, and whether the day ends with this shift. */
export function CloseExtras({ flow }: { flow: CloseShiftFlow }) {
  const t = useT();
  const { isEndOfDay, setEndOfDay } = flow;
  return (
    <View style={styles.extras}>
      <TextField
        value={flow.notes}
        onChangeText={flow.setNotes}
        placeholder={t('closeShift.notes')}
        accessibilityLabel={t('closeShift.notes')}
        maxLength={MOST_LETTERS}
      />
      <Press
        role="switch"
        checked={isEndOfDay}
        label={t('closeShift.endOfDay')}
        onPress={() => setEndOfDay(!isEndOfDay)}
        style={styles.row}
      >
        <Text style={styles.label}>{t('closeShift.endOfDay')}</Text>
        <SwitchTrack value={isEndOfDay} />
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  extras: { gap: 4 },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 8 },
  label: { flex: 1, fontSize: 14, lineHeight: 19, fontWeight: '600' },
});
