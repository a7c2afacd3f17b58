import { StyleSheet, View } from 'react-native';
import { useThemeOnly } from '../theme/useTheme';
import { StatusLabel } from './StatusLabel';

/** Says that a page keeps each change at once, so nobody looks for a save button. */
export function AutoSavedPill({ label, testID }: { label: string; testID?: string }) {
  const { bg, fg } = useThemeOnly().tonesGreen;
  return (
    <View testID={testID} style={[styles.pill, { backgroundColor: bg }]}>
      <StatusLabel label={label} dot={fg} color={fg} />
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexShrink: 0,
    alignSelf: 'flex-start',
    height: 32,
    justifyContent: 'center',
    borderRadius: 16,
    paddingHorizontal: 12,
  },
});
