/*
 * Draws a checkbox with its label as one pressable row. It keeps no state of its own: a press
 * reports the opposite of checked through onChange, and the tick moves only when the parent passes
 * the new value back.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** Below what is explained once. */
export function DontShowAgain({
  checked,
  onChange,
}: {
  checked: boolean;
  onChange: (next: boolean) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <Press
      role="checkbox"
      checked={checked}
      label={t('guest.explain.dontShow')}
      onPress={() => onChange(!checked)}
      style={styles.row}
    >
      <View style={[styles.box, { borderColor: theme.text }, checked && { backgroundColor: theme.text }]}>
        {checked && <I.Check size={15} color={theme.surface} />}
      </View>
      <Text style={styles.label}>{t('guest.explain.dontShow')}</Text>
    </Press>
  );
}

/**
 * The box is just 22 wide, but the whole row takes the press and is at least 48 high. Ticked, the
 * box is filled with the text colour, so the check is drawn in the surface colour to stand out.
 */
const styles = StyleSheet.create({
  row: { minHeight: 48, marginTop: 8, flexDirection: 'row', alignItems: 'center', gap: 10 },
  box: {
    width: 22,
    height: 22,
    borderRadius: 7,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  label: { fontSize: 15, lineHeight: 20 },
});
