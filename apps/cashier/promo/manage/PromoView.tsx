import { StyleSheet, View } from 'react-native';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PresetRow } from './PresetRow';

/** What the business takes off its prices, and for whom. */
export function PromoView() {
  const theme = useThemeOnly();
  return (
    <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
      <PresetRow />
    </View>
  );
}

const styles = StyleSheet.create({
  tray: { flex: 1, paddingTop: 16, borderTopLeftRadius: 22, borderTopRightRadius: 22, overflow: 'hidden' },
});
