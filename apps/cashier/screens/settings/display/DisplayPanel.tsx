import type { PairingCode } from '@meradin/wire/device/devices';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { issueCfdPairingCode } from '../../../api/device/customerDisplay';
import { apiUrl } from '../../../api/http/serverAddress';
import { translateApiError } from '../../../api/http/translateApiError';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { langToLocale } from '../../../i18n/lang';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { clockAt } from '../../../kit/format/clock';
import { I } from '../../../kit/icons/I';
import { Note } from '../../../kit/settings/Note';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { PairingCodeBox } from '../PairingCodeBox';

/** A screen that faces the guest: any browser can be one. */
export function DisplayPanel() {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const outlet = useTillOutlet();
  const [code, setCode] = useState<PairingCode | null>(null);
  const [error, setError] = useState<string | null>(null);

  async function connect(outletId: string) {
    setError(null);
    try {
      setCode(await issueCfdPairingCode(outletId));
    } catch (failure) {
      setError(translateApiError(failure, t));
    }
  }

  return (
    <SettingsCard icon={I.Monitor} title={t('settings.display.title')} desc={t('settings.display.desc')}>
      <View style={styles.pair}>
        {error && <Note tone="danger">{error}</Note>}
        {code && (
          <PairingCodeBox
            code={code.code}
            hint={t('settings.display.code.body', {
              address: `${apiUrl().replace(/^https?:\/\//, '')}/display`,
              time: clockAt(new Date(code.expires_at), locale),
            })}
          />
        )}
        <GhostButton icon={I.Plus} disabled={!outlet} onPress={() => outlet && void connect(outlet.id)}>
          {t(code ? 'kdsSettings.newCode' : 'kdsSettings.connect')}
        </GhostButton>
      </View>
    </SettingsCard>
  );
}

const styles = StyleSheet.create({ pair: { gap: 12, paddingVertical: 16 } });
