import { StyleSheet } from 'react-native';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Says that guests got money back by themselves, and leads to where that is settled. */
export function ReturnsNotice({ text, onPress }: { text: string; onPress: () => void }) {
  const tone = useThemeOnly().tonesGold;
  return (
    <Press label={text} onPress={onPress} style={[styles.note, { backgroundColor: tone.bg }]}>
      <I.RotateCcw size={18} color={tone.fg} />
      <Text numberOfLines={2} style={[styles.text, { color: tone.fg }]}>
        {text}
      </Text>
      <I.Chevron size={18} color={tone.fg} />
    </Press>
  );
}

const styles = StyleSheet.create({
  note: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginHorizontal: 16,
    marginVertical: 8,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
