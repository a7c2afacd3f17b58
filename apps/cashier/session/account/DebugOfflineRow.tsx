/*
 * Shows a switch that forces the app offline, with the present connection status beneath it. The
 * choice lives in the debugOffline store, not in this component, so it outlasts the row.
 */
import { useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { SwitchDrawing } from '../../kit/controls/SwitchControl';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { isDebugOffline, setDebugOffline, subscribeDebugOffline } from '../../shell/debugOffline';

/** Lets a development build act as if the server could not be reached. */
export function DebugOfflineRow() {
  const t = useT();
  const status = useOnlineStatus();
  // Subscribes to the store, so the row also redraws when something else changes the setting.
  const forced = useSyncExternalStore(subscribeDebugOffline, isDebugOffline);
  // The whole row is the control that is pressed, and SwitchDrawing only pictures its state. The
  // status is shown just while nothing is forced; otherwise a fixed text says that calls are
  // refused.
  return (
    <Press
      role="switch"
      checked={forced}
      label={t('userMenu.offlineDebug')}
      onPress={() => setDebugOffline(!forced)}
      style={styles.row}
    >
      <View style={styles.texts}>
        <Text style={styles.label}>{t('userMenu.offlineDebug')}</Text>
        <MutedText style={styles.detail}>
          {forced ? 'API ditolak — antrian sale akan tertunda' : `Live · status saat ini: ${status}`}
        </MutedText>
      </View>
      <SwitchDrawing on={forced} size={{ width: 44, height: 26, inset: 3 }} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 12 },
  texts: { flex: 1 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  detail: { fontSize: 13, lineHeight: 18 },
});
