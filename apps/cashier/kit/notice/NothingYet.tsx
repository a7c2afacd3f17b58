import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../icons/I';
import { MutedText, Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** In the place of a list that nothing has come into yet, with the way on. */
export function NothingYet(props: {
  icon: IconComponent;
  title: string;
  hint?: string;
  children?: ReactNode;
}) {
  const theme = useThemeOnly();
  const { icon: Icon, title, hint, children } = props;
  return (
    <View style={styles.page}>
      <View style={[styles.circle, { backgroundColor: theme.surface }]}>
        <Icon size={28} color={theme.textMuted} />
      </View>
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        {hint && <MutedText style={styles.hint}>{hint}</MutedText>}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: 16, paddingTop: 64, paddingHorizontal: 24 },
  circle: { width: 64, height: 64, borderRadius: 32, alignItems: 'center', justifyContent: 'center' },
  texts: { alignItems: 'center', gap: 4 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700', textAlign: 'center' },
  hint: { fontSize: 15, lineHeight: 21, textAlign: 'center', maxWidth: 400 },
});
