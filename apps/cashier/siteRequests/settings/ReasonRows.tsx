import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { ProblemText } from '../../kit/text/ProblemText';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { reasonFault } from './reasonFault';

/** What a cashier picks from instead of typing. */
export function ReasonRows({
  reasons,
  onChange,
}: {
  reasons: readonly string[];
  onChange: (reasons: string[]) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [typed, setTyped] = useState('');
  const [fault, setFault] = useState<string | null>(null);
  const add = () => {
    const found = reasonFault(typed, reasons);
    setFault(found);
    if (found) return;
    onChange([...reasons, typed.trim()]);
    setTyped('');
  };
  return (
    <View>
      {reasons.map((reason) => (
        <SettingsRow key={reason} label={reason} controlEnd>
          <Press
            label={t('siteOrderSettings.reasons.removeTpl', { reason })}
            onPress={() => onChange(reasons.filter((each) => each !== reason))}
            style={styles.remove}
          >
            <I.Trash size={18} color={theme.textMuted} />
          </Press>
        </SettingsRow>
      ))}
      <View style={styles.add}>
        <View style={styles.field}>
          <TextField
            value={typed}
            onChangeText={(text) => {
              setTyped(text);
              setFault(null);
            }}
            onSubmitEditing={add}
            placeholder={t('siteOrderSettings.reasons.new')}
            accessibilityLabel={t('siteOrderSettings.reasons.new')}
          />
        </View>
        <GhostButton disabled={typed.trim() === ''} onPress={add}>
          {t('siteOrderSettings.reasons.add')}
        </GhostButton>
      </View>
      {fault && <ProblemText style={styles.fault}>{t(fault)}</ProblemText>}
    </View>
  );
}

const styles = StyleSheet.create({
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', marginRight: -12 },
  add: { flexDirection: 'row', gap: 8, paddingVertical: 16 },
  field: { flex: 1 },
  fault: { marginTop: -8, paddingBottom: 16, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
