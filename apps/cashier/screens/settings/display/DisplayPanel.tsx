import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import {
  forgetDisplayPresence,
  issueCfdPairingCode,
  mintFailureOf,
  openCfdHere,
} from '../../../api/device/customerDisplay';
import { removeDevice } from '../../../api/device/kitchenCode';
import { translateApiError } from '../../../api/http/translateApiError';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { addressForOthers } from '../../../api/payment/receiptConfig';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { clockAt } from '../../../kit/format/clock';
import { I } from '../../../kit/icons/I';
import { useOneAtATime } from '../../../kit/load/oneAtATime';
import { Note } from '../../../kit/settings/Note';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { openBlankTab } from '../../../platform/openBlankTab';
import { PairingCodeBox } from '../PairingCodeBox';
import { usePairedScreens } from '../usePairedScreens';

const WHY_NOT = {
  blocked: 'settings.display.connect.blocked',
  offline: 'settings.display.connect.offline',
  forbidden: 'settings.display.connect.noPermission',
  mint_failed: 'settings.display.connect.failed',
};

export function DisplayPanel() {
  const outlet = useTillOutlet();
  return outlet ? <OutletDisplays outlet={outlet} /> : null;
}

/** The screens that face the guest: any browser can be one. */
function OutletDisplays({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const locale = useLocale();
  const { screens, code, setCode, read } = usePairedScreens(outlet.id, 'cfd');
  const [error, setError] = useState<string | null>(null);

  const showCode = useOneAtATime(async () => {
    setError(null);
    try {
      setCode(await issueCfdPairingCode(outlet.id));
    } catch (failure) {
      setError(t(WHY_NOT[mintFailureOf(failure)]));
    }
  });
  const openHere = useOneAtATime(async () => {
    setError(null);
    const outcome = await openCfdHere(outlet.id, openBlankTab, Linking.openURL);
    if (outcome !== 'opened') setError(t(WHY_NOT[outcome]));
  });
  const remove = useOneAtATime(async (id: string) => {
    setError(null);
    try {
      await removeDevice(id);
      forgetDisplayPresence();
      await read();
    } catch (failure) {
      setError(translateApiError(failure, t));
    }
  });

  return (
    <SettingsCard icon={I.Monitor} title={t('settings.display.title')} desc={t('settings.display.desc')}>
      {screens.map((display, at) => (
        <SettingsRow
          key={display.id}
          icon={I.Monitor}
          label={t('settings.display.deviceTpl', { nth: at + 1 })}
          desc={display.shows_all_tills ? t('settings.display.allTills') : undefined}
          descTone="gold"
          controlEnd
        >
          <GhostButton tone="danger" onPress={() => void remove(display.id)}>
            {t('kdsSettings.remove')}
          </GhostButton>
        </SettingsRow>
      ))}
      <View style={styles.pair}>
        {error && <Note tone="danger">{error}</Note>}
        {code && (
          <PairingCodeBox
            code={code.code}
            hint={t('settings.display.code.body', {
              address: `${addressForOthers().replace(/^https?:\/\//, '')}/display`,
              time: clockAt(new Date(code.expires_at), locale),
            })}
          />
        )}
        <View style={styles.ways}>
          <GhostButton icon={I.Plus} onPress={showCode} style={styles.way}>
            {t(code ? 'kdsSettings.newCode' : 'settings.display.showCode')}
          </GhostButton>
          <GhostButton icon={I.Monitor} onPress={openHere} style={styles.way}>
            {t('settings.display.openHere')}
          </GhostButton>
        </View>
      </View>
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  pair: { gap: 12, paddingVertical: 16 },
  ways: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  way: { flexGrow: 1, flexBasis: 200 },
});
