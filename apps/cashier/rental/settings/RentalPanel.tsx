import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { patchRentalFeature } from '../../api/rental/rentalConfig';
import { announceRentalConfigChange } from '../../api/rental/rentalConfigChange';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { LoadError } from '../../kit/settings/LoadError';
import { Note } from '../../kit/settings/Note';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { chooseSettingsPanel } from '../../shell/settingsPanel';
import { RentalSetupHost } from '../setup/RentalSetupHost';
import { useRentalConfig } from '../useRentalConfig';
import { RentalSettingsPage } from './RentalSettingsPage';

const leave = () => chooseSettingsPanel('');

/** Everything about hourly rental; an outlet that doesn't rent yet begins with the setup. */
export function RentalPanel() {
  const t = useT();
  const outlet = useTillOutlet();
  const { config, fetched, refresh } = useRentalConfig();
  if (config?.feature_enabled) return <RentalSettingsPage config={config} onExit={leave} />;
  // Who turned it off finds everything as it was; the setup would make it all a second time.
  if (config && config.categories.length > 0) return <TurnedOff />;
  if (config && outlet?.vertical === 'fnb') return <RentalSetupHost config={config} onExit={leave} />;
  if (config && outlet) return <Aside text={t('rental.off.otherOutlet')} />;
  return (
    <View style={styles.page}>
      {fetched.status === 'error' ? (
        <LoadError message={t('error.generic')} onRetry={refresh} />
      ) : (
        <SkeletonRows />
      )}
    </View>
  );
}

function TurnedOff() {
  const t = useT();
  const [failure, setFailure] = useState<string | null>(null);
  const turnOn = () =>
    patchRentalFeature(true).then(announceRentalConfigChange, (error) =>
      setFailure(translateApiError(error, t)),
    );
  return (
    <Aside text={failure ?? t('rental.off.isOff')}>
      <PrimaryCta label={t('rental.off.on')} onPress={() => void turnOn()} />
    </Aside>
  );
}

function Aside({ text, children }: { text: string; children?: ReactNode }) {
  const t = useT();
  return (
    <View style={styles.page}>
      <Note>{text}</Note>
      <View style={styles.buttons}>
        <GhostButton onPress={leave}>{t('common.back')}</GhostButton>
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { padding: 24, width: '100%', maxWidth: 880, alignSelf: 'center' },
  buttons: { flexDirection: 'row', gap: 8 },
});
