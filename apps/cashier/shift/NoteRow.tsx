import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import type { ToneGroup } from '../kit/theme/cashierTheme';

export function NoteRow(props: { tone: ToneGroup; icon: IconComponent; text: string; alert?: boolean }) {
  const { tone, icon: Icon } = props;
  return (
    <View role={props.alert ? 'alert' : undefined} style={[styles.note, { backgroundColor: tone.bg }]}>
      <Icon size={18} color={tone.fg} />
      <Text style={[styles.text, { color: tone.fg }]}>{props.text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  note: { flexDirection: 'row', gap: 10, paddingVertical: 12, paddingHorizontal: 14, borderRadius: 14 },
  text: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
