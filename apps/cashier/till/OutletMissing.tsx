import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { useT } from '../i18n/I18nProvider';
import { LoadFrame } from '../kit/load/LoadFrame';

/** In place of a till that couldn't take any money. It is asked for again by itself. */
export function OutletMissing() {
  const t = useT();
  const isOffline = useOnlineStatus() === 'offline';
  const text = t('till.outletMissing');
  return (
    <View style={styles.page}>
      <LoadFrame
        testID="outlet-missing"
        state={isOffline ? { kind: 'offlineNone' } : { kind: 'error', busy: false }}
        errorText={text}
        offlineNoneText={text}
        onRetry={() => void refreshOutletsCache()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: 560, alignSelf: 'center', padding: 16 },
});
