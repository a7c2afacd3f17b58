/*
 * Draws the small link with a chevron that cards put in their head. It has no state and no
 * disabled form: a card with nothing to open leaves the link out, as `onPress` is required.
 */
import { StyleSheet } from 'react-native';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** From the head of a card to all that is behind it. */
export function CardLink({ label, onPress }: { label: string; onPress: () => void }) {
  const theme = useThemeOnly();
  return (
    <Press onPress={onPress} reach={12} style={styles.link}>
      <SubText style={styles.text}>{label}</SubText>
      <I.Chevron size={16} color={theme.textSub} />
    </Press>
  );
}

const styles = StyleSheet.create({
  link: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  text: { fontSize: 13, lineHeight: 20, fontWeight: '600' },
});
