/*
 * Shows an icon, a title and a body in one of two tones, announced to screen readers as an alert.
 * It holds no state; the caller picks the tone and the texts and may add content of its own.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** Something about the whole device that a person has to know. */
export function NoticeCard(props: {
  tone: 'gold' | 'rose';
  title: string;
  body: string;
  /**
   * Stands below the body in the same column, so buttons or further text line up with the title.
   */
  children?: ReactNode;
}) {
  const theme = useThemeOnly();
  const { bg, fg } = props.tone === 'gold' ? theme.tonesGold : theme.tonesRose;
  return (
    <View role="alert" style={[styles.card, { backgroundColor: bg }]}>
      <I.AlertTri size={20} color={fg} />
      <View style={styles.texts}>
        <Text style={[styles.title, { color: fg }]}>{props.title}</Text>
        <Text style={[styles.body, { color: fg }]}>{props.body}</Text>
        {props.children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', gap: 12, padding: 16, borderRadius: 16 },
  texts: { flex: 1, gap: 4 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  body: { fontSize: 14, lineHeight: 20 },
});
