import { StyleSheet } from 'react-native';
import type { IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

export function ActionTile(props: {
  label: string;
  icon: IconComponent;
  onPress: () => void;
  disabled?: boolean;
}) {
  const theme = useThemeOnly();
  const { icon: Icon } = props;
  return (
    <Press
      label={props.label}
      disabled={props.disabled}
      onPress={props.onPress}
      style={[styles.tile, { backgroundColor: theme.chip }, props.disabled && styles.disabled]}
    >
      <Icon size={18} color={theme.textSub} />
      <Text numberOfLines={1} style={styles.label}>
        {props.label}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  tile: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 'auto',
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 14,
  },
  disabled: { opacity: 0.5 },
  label: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
