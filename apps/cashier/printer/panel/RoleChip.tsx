/*
 * Draws one printer role as a checkbox that keeps no state: `on` comes from the parent, and a
 * press only calls `onPress`, so nothing changes until the parent passes a new value.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { ROLE_ICONS } from '../roleIcons';
import type { PrinterRole } from '../roles';

/** A task that a printer has or doesn't have. */
export function RoleChip({ role, on, onPress }: { role: PrinterRole; on: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  // The tick replaces the role's own icon, so the state can be told without relying on colour.
  const Icon = on ? I.Check : ROLE_ICONS[role];
  const label = t(`printerSetup.roles.${role}`);
  return (
    <Press
      role="checkbox"
      checked={on}
      label={label}
      onPress={onPress}
      style={[
        styles.chip,
        on ? { borderColor: theme.text, backgroundColor: theme.chip } : { borderColor: theme.chipBorder },
      ]}
    >
      <View style={styles.icon}>
        <Icon size={18} strokeWidth={on ? 2.4 : 1.8} color={on ? theme.text : theme.textSub} />
      </View>
      <Text style={[styles.label, !on && { color: theme.textSub }]}>{label}</Text>
    </Press>
  );
}

/**
 * The border is there in both states and only changes colour, and the icon sits in a box of fixed
 * width, so switching a role doesn't shift the label.
 */
const styles = StyleSheet.create({
  chip: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  icon: { width: 18, alignItems: 'center' },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
