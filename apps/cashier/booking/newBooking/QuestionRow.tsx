/*
 * Shows a question beside its one button on a gold background. It keeps no state, so whoever
 * renders it has to take the row away once onYes has run.
 */
import { StyleSheet, View } from 'react-native';
import { GhostButton } from '../../kit/controls/GhostButton';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Something that somebody has to decide, with the one button that says yes. */
export function QuestionRow(props: { ask: string; yes: string; onYes: () => void; testID?: string }) {
  const { tonesGold } = useThemeOnly();
  return (
    <View style={[styles.row, { backgroundColor: tonesGold.bg }]}>
      <Text style={[styles.ask, { color: tonesGold.fg }]}>{props.ask}</Text>
      <GhostButton testID={props.testID} onPress={props.onYes}>
        {props.yes}
      </GhostButton>
    </View>
  );
}

/**
 * The question takes the width that the button leaves, and minWidth 0 lets it shrink and wrap.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 8, padding: 12, borderRadius: 14 },
  ask: { flex: 1, minWidth: 0, fontSize: 14, lineHeight: 19, fontWeight: '500' },
});
