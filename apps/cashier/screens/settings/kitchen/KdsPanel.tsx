/*
 * Lets staff choose whether an outlet's kitchen works from screens, which printer is used beside
 * them, and which devices are paired as screens. The outlet comes from a hook and its settings are
 * changed by patches, while the paired devices and the pairing code come from a second hook.
 * Failures of the printer choice, of a new code and of a removal all go through one helper into
 * one note. The switch itself reports through its own toasts. Two sheets open on top: one to
 * confirm a removal, one for using this till as a kitchen display.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { issueKitchenCode, removeDevice } from '../../../api/device/kitchenCode';
import { clockNow } from '../../../api/http/serverClock';
import { translateApiError } from '../../../api/http/translateApiError';
import { patchOutlet } from '../../../api/outlet/outlets';
import { useOutletAsSet } from '../../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { clockAt } from '../../../kit/format/clock';
import { formatRelative } from '../../../kit/format/formatRelative';
import { I } from '../../../kit/icons/I';
import { useIsPhone } from '../../../kit/phone/useIsPhone';
import { Note } from '../../../kit/settings/Note';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { trackSave } from '../../../kit/settings/saveStatus';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { KitchenEntrySheet } from '../../../kitchenDisplay/entry/KitchenEntrySheet';
import { ServerSettings } from '../../../session/permissions/ServerSettings';
import { PairingCodeBox } from '../PairingCodeBox';
import { usePairedScreens } from '../usePairedScreens';
import { RemoveScreenSheet } from './RemoveScreenSheet';
import { useSwitchKds } from './useSwitchKds';

/**
 * These ids are sent to the outlet as they stand and also end the translation keys of the options,
 * so a new one needs a text of its own.
 */
const PRINTERS = ['cashier', 'kitchen_device'] as const;

/**
 * Nothing is drawn without an outlet, so the component below can count on having one.
 */
export function KdsPanel() {
  const outlet = useOutletAsSet();
  return outlet ? <OutletKitchen outlet={outlet} /> : null;
}

/** Whether the kitchen reads its orders from a screen, and which devices are such screens. */
function OutletKitchen({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const locale = useLocale();
  // `read` loads the list again after a removal. `setCode` puts a newly issued code where the hook
  // keeps it, which also hides the note that there are no screens.
  const { screens, hasNone, code, setCode, read } = usePairedScreens(outlet.id, 'kds');
  // Already translated, and shown just above the button that connects a screen; null when the last
  // attempt went well or is still running.
  const [error, setError] = useState<string | null>(null);
  const isPhone = useIsPhone();
  // Not passed through `attempt`: it catches its own failure and tells of it in a toast. The note
  // below couldn't show it while screens are switched off, as it is drawn only when they are on.
  const switchKds = useSwitchKds();
  const [sendsTill, setSendsTill] = useState(false);
  // The id of the device whose removal is being asked about; nothing is removed until the sheet is
  // confirmed.
  const [removed, setRemoved] = useState<string | null>(null);

  // Runs one request and turns its failure into the note. It clears the old message first, so a
  // second try doesn't stand beside the error of the first. Since it catches what `work` throws,
  // callers can drop the promise with `void`.
  const attempt = async (work: () => Promise<unknown>) => {
    setError(null);
    try {
      await work();
    } catch (failure) {
      setError(translateApiError(failure, t));
    }
  };

  // The printer, the devices and the pairing are drawn only while the outlet uses screens. The row
  // that turns this till into a display is left out on phones, so there the toggle closes the card
  // when screens are off. Devices are numbered by their place in the list: after the first of
  // three is removed, the former second is called 1.
  return (
    <View style={styles.cards}>
      <ServerSettings needs="settings.outlet.manage">
        <SettingsCard icon={I.Coffee} title={t('kdsSettings.title')} desc={t('kdsSettings.desc')}>
          <ToggleRow
            label={t('kdsSettings.uses')}
            desc={t('kdsSettings.usesDesc')}
            value={outlet.uses_kds === true}
            last={!outlet.uses_kds && isPhone}
            onChange={(on) => void switchKds(outlet.id, on)}
          />
          {outlet.uses_kds && (
            <>
              <SettingsRow label={t('kdsSettings.printer')} desc={t('kdsSettings.printerDesc')} controlEnd>
                <Segmented
                  value={outlet.kitchen_print_mode ?? 'cashier'}
                  options={PRINTERS.map((id) => ({ id, label: t(`kdsSettings.printer.${id}`) }))}
                  onChange={(kitchen_print_mode) =>
                    void attempt(() => trackSave(patchOutlet(outlet.id, { kitchen_print_mode })))
                  }
                />
              </SettingsRow>
              {screens.map((device, at) => (
                <SettingsRow
                  key={device.id}
                  icon={I.Monitor}
                  label={t('kdsSettings.deviceTpl', { nth: at + 1 })}
                  desc={t('tills.seenTpl', {
                    when: formatRelative(device.last_seen_at ?? device.paired_at, t, locale, clockNow()),
                  })}
                  controlEnd
                >
                  <GhostButton tone="danger" onPress={() => setRemoved(device.id)}>
                    {t('kdsSettings.remove')}
                  </GhostButton>
                </SettingsRow>
              ))}
              <View style={styles.pair}>
                {error && <Note tone="danger">{error}</Note>}
                {hasNone && !code && <Note tone="gold">{t('kdsSettings.none')}</Note>}
                {code && (
                  <PairingCodeBox
                    code={code.code}
                    hint={t('kdsSettings.codeHintTpl', { time: clockAt(new Date(code.expires_at), locale) })}
                  />
                )}
                <GhostButton
                  icon={I.Plus}
                  onPress={() => void attempt(async () => setCode(await issueKitchenCode(outlet.id)))}
                >
                  {t(code ? 'kdsSettings.newCode' : 'kdsSettings.connect')}
                </GhostButton>
              </View>
            </>
          )}
          {!isPhone && (
            <SettingsRow
              icon={I.ChefHat}
              label={t('kitchenEntry.row')}
              desc={t('kitchenEntry.rowDesc')}
              controlEnd
              last
            >
              <GhostButton onPress={() => setSendsTill(true)}>{t('kitchenEntry.chip')}</GhostButton>
            </SettingsRow>
          )}
        </SettingsCard>
      </ServerSettings>
      {removed && (
        <RemoveScreenSheet
          onCancel={() => setRemoved(null)}
          onConfirm={() => {
            // Closes the sheet at once, before the request ends. The steps below still have the
            // id, because `removed` is the value from this render and isn't changed by the setter.
            setRemoved(null);
            // The list is read again only after the removal went through. If it fails, the reading
            // is skipped, the device stays in the list and the note tells why.
            void attempt(async () => {
              await removeDevice(removed);
              await read();
            });
          }}
        />
      )}
      {sendsTill && <KitchenEntrySheet outlet={outlet} onClose={() => setSendsTill(false)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 16 },
  pair: { gap: 12, paddingVertical: 16 },
});
