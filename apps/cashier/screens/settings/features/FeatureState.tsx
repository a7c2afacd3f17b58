import { StyleSheet } from 'react-native';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** How a feature is set, in a few words; gold where something is missing. */
export function FeatureState({ children, isMissing }: { children: string; isMissing?: boolean }) {
  const theme = useThemeOnly();
  return (
    <Text style={[styles.state, { color: isMissing ? theme.tonesGold.fg : theme.textSub }]}>{children}</Text>
  );
}

const styles = StyleSheet.create({
  state: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
