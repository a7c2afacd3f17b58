import { StyleSheet, View, type ViewProps } from 'react-native';
import { useThemeOnly } from './theme/useTheme';

/** The ground on which a view's white cards lie, round where it meets the bar above. */
export function Tray({
  isPadded,
  style,
  ...props
}: ViewProps & {
  /** Keeps what stands on it off its edges and apart. */
  isPadded?: boolean;
}) {
  const { frameBg } = useThemeOnly();
  return (
    <View {...props} style={[styles.tray, isPadded && styles.padded, { backgroundColor: frameBg }, style]} />
  );
}

const styles = StyleSheet.create({
  tray: {
    flex: 1,
    minWidth: 0,
    minHeight: 0,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
    overflow: 'hidden',
  },
  padded: { gap: 12, paddingTop: 16, paddingHorizontal: 16 },
});
