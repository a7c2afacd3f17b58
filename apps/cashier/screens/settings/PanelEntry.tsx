import { StyleSheet } from 'react-native';
import type { IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Opens one panel of the settings. */
export function PanelEntry({
  icon: Icon,
  ...props
}: {
  label: string;
  icon: IconComponent;
  open: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const { open } = props;
  return (
    <Press
      label={props.label}
      selected={open}
      onPress={props.onPress}
      style={[styles.entry, open && { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
    >
      <Icon size={20} color={open ? theme.text : theme.textSub} />
      <Text style={[styles.label, { color: open ? theme.text : theme.textSub }, open && styles.strong]}>
        {props.label}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  entry: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  label: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  strong: { fontWeight: '700' },
});
