import { StyleSheet } from 'react-native';
import { KeyboardScrollView } from '../kit/keyboard/KeyboardScrollView';
import { NarrowSettingsProvider } from '../kit/settings/narrowSettings';
import { Tray } from '../kit/Tray';
import { PrinterPanel } from '../printer/panel/PrinterPanel';

/** The printers as a page of the phone's own, where a cashier looks for them. */
export function PrinterView() {
  return (
    <Tray>
      <KeyboardScrollView contentContainerStyle={styles.page}>
        <NarrowSettingsProvider>
          <PrinterPanel />
        </NarrowSettingsProvider>
      </KeyboardScrollView>
    </Tray>
  );
}

const styles = StyleSheet.create({
  page: { padding: 16, paddingBottom: 24 },
});
