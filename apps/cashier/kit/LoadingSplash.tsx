import { StyleSheet, View } from 'react-native';
import { LogoMark } from './LogoMark';
import { IndeterminateBar } from './motion/IndeterminateBar';
import { MutedText, Text } from './text/Text';
import { useThemeOnly } from './theme/useTheme';

/** The whole screen while the till is still starting. */
export function LoadingSplash({ label }: { label: string }) {
  const theme = useThemeOnly();
  return (
    <View style={[styles.screen, { backgroundColor: theme.frameBg }]}>
      <View style={styles.column}>
        <LogoMark size={72} />
        <Text numberOfLines={1} style={styles.name}>
          Mera<Text style={{ color: theme.brandText }}>din</Text>
        </Text>
        <View style={styles.progress}>
          <IndeterminateBar color={theme.brandText} track={theme.surfaceBorder} />
          <MutedText style={styles.label}>{label}</MutedText>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, padding: 24, alignItems: 'center', justifyContent: 'center' },
  column: { width: '100%', maxWidth: 260, alignItems: 'center', gap: 20 },
  name: { fontFamily: 'PlusJakartaSans_800ExtraBold', fontSize: 22, letterSpacing: -0.3 },
  progress: { alignSelf: 'stretch', marginTop: 6, gap: 12 },
  label: { fontSize: 12.5, fontWeight: '600', textAlign: 'center' },
});
