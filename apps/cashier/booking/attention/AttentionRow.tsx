/*
 * Draws a matter as words on the left and, if there is an action, a button on the right. The two
 * are siblings and not nested, so a press on the button doesn't open the row as well. There is no
 * state: the caller decides on the text, the tone and what both presses do.
 */
import { StyleSheet, View } from 'react-native';
import { GhostButton } from '../../kit/controls/GhostButton';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** One matter: whom it is about, what is wrong, and the one thing to do about it. */
export function AttentionRow(props: {
  testID: string;
  name: string;
  time?: string | undefined;
  text: string;
  tone: 'rose' | 'gold' | 'plain';
  action?: { label: string; onPress: () => void; disabled?: boolean } | undefined;
  /**
   * Without it the words can't be pressed, but the action button still works.
   */
  onOpen?: (() => void) | undefined;
}) {
  const theme = useThemeOnly();
  const { tone, action } = props;
  // Colours only the line of text; name and time keep their own. A new tone needs an entry here
  // too.
  const ink = { rose: theme.tonesRose.fg, gold: theme.tonesGold.fg, plain: theme.textMuted }[tone];
  return (
    <View testID={props.testID} style={[styles.row, { borderColor: theme.rowRule }]}>
      <Press
        label={[props.name, props.time, props.text].filter(Boolean).join(', ')}
        onPress={props.onOpen}
        disabled={!props.onOpen}
        style={styles.words}
      >
        <Text style={styles.name}>
          {props.name}
          {props.time && <MutedText style={styles.time}>{`  ${props.time}`}</MutedText>}
        </Text>
        <Text style={[styles.text, { color: ink }]}>{props.text}</Text>
      </Press>
      {action && (
        <GhostButton onPress={action.onPress} disabled={action.disabled} style={styles.button}>
          {action.label}
        </GhostButton>
      )}
    </View>
  );
}

/**
 * In words, flex 1 with minWidth 0 lets long names wrap within the space left over instead of
 * pushing the button out of the row.
 */
const styles = StyleSheet.create({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  words: { flex: 1, minWidth: 0, paddingVertical: 8 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  time: { fontSize: 14, fontWeight: '500' },
  text: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  button: { minWidth: 132, maxWidth: 180, paddingHorizontal: 12 },
});
