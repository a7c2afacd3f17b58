import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { LoadError } from '../../kit/settings/LoadError';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { chooseSettingsPanel } from '../../shell/settingsPanel';
import { RentalSetupHost } from '../setup/RentalSetupHost';
import { useRentalConfig } from '../useRentalConfig';
import { RentalSettingsPage } from './RentalSettingsPage';

const leave = () => chooseSettingsPanel('');

/** Everything about hourly rental; an outlet that doesn't rent yet begins with the setup. */
export function RentalPanel() {
  const t = useT();
  const { config, fetched, refresh } = useRentalConfig();
  if (config?.feature_enabled) return <RentalSettingsPage config={config} onExit={leave} />;
  if (config) return <RentalSetupHost config={config} onExit={leave} />;
  return (
    <View style={styles.page}>
      {fetched.status === 'error' ? (
        <LoadError message={t('error.generic')} retryLabel={t('common.retry')} onRetry={refresh} />
      ) : (
        <SkeletonRows />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { padding: 24, width: '100%', maxWidth: 880, alignSelf: 'center' },
});
