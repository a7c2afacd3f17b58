import { StyleSheet, View } from 'react-native';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** The top bar of the tablet: whose board it is, and how much of it is still to do. */
export function BoardBar({ title, open }: { title: string; open: string | undefined }) {
  const theme = useThemeOnly();
  return (
    <View>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {open && <Text style={[styles.open, { color: theme.textSub }]}>{open}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  open: { fontSize: 13, lineHeight: 17 },
});
