import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { IconComponent } from '../icons/I';
import { Press, type PressProps } from '../Press';
import { useThemeOnly } from '../theme/useTheme';

/** A button of which people see only the icon. `label` is what those hear who don't see it. */
export function IconButton({
  icon: Icon,
  size,
  style,
  ...press
}: Omit<PressProps, 'label' | 'style' | 'children'> & {
  icon: IconComponent;
  label: string;
  size?: number;
  style?: StyleProp<ViewStyle>;
}) {
  const { textSub } = useThemeOnly();
  return (
    <Press {...press} style={[styles.button, style]}>
      <Icon size={size} color={textSub} />
    </Press>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
