import { StyleSheet, View } from 'react-native';
import { KeyboardScrollView } from '../kit/keyboard/KeyboardScrollView';
import { NarrowSettingsProvider } from '../kit/settings/narrowSettings';
import { useThemeOnly } from '../kit/theme/useTheme';
import { PrinterPanel } from '../printer/panel/PrinterPanel';

/** The printers as a page of the phone's own, where a cashier looks for them. */
export function PrinterView() {
  const { frameBg } = useThemeOnly();
  return (
    <View style={[styles.tray, { backgroundColor: frameBg }]}>
      <KeyboardScrollView contentContainerStyle={styles.page}>
        <NarrowSettingsProvider>
          <PrinterPanel />
        </NarrowSettingsProvider>
      </KeyboardScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  tray: { flex: 1, minHeight: 0, borderTopLeftRadius: 22, borderTopRightRadius: 22, overflow: 'hidden' },
  page: { padding: 16, paddingBottom: 24 },
});
