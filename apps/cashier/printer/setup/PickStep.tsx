/*
 * Offers the first choice of the setup: which printer to try. What appears depends on
 * `printerLinks`: where it has a `pick`, `BrowserPrinters` takes over, and elsewhere a Bluetooth
 * scan runs if that link exists. Real and simulated printers alike end in the same `onChoose` with
 * a `PrinterDevice`, so the caller needn't know how one was found.
 */
import { useEffect } from 'react';
import { View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Note } from '../../kit/settings/Note';
import { printerLinks } from '../../platform/printer/printerLink';
import { type PrinterDevice, SIMULATED_PRINTERS } from '../printerDevice';
import { jobErrorLine } from '../printerErrors';
import { UNSUPPORTED_KEY } from '../printSupport';
import { BrowserPrinters } from './BrowserPrinters';
import { OtherDevices } from './OtherDevices';
import { Busy, DeviceRow, Group, TextLink } from './parts';
import { splitScanned } from './scan';
import { stepStyles } from './stepStyles';
import { useScan } from './useScan';

interface ChooseProps {
  onChoose: (device: PrinterDevice) => void;
}

/** The printers that this device can see; without any, paper on the screen. */
export function PickStep({ onChoose, onOpenLan }: ChooseProps & { onOpenLan: () => void }) {
  const t = useT();
  const { kinds, pick } = printerLinks;
  // Built before the branch because both layouts use it: as children of `BrowserPrinters`, or at
  // the end of the plain list.
  const simulated = (
    <Group title={t('printerSetup.pick.tryOut')}>
      {SIMULATED_PRINTERS.map((device) => (
        <DeviceRow
          key={device.id}
          name={device.name}
          about={t('printerSetup.pick.simulated')}
          icon={I.Monitor}
          action={t('printerSetup.pick.choose')}
          onPress={() => onChoose(device)}
        />
      ))}
    </Group>
  );
  if (pick)
    return (
      <View style={stepStyles.body}>
        <BrowserPrinters onChoose={onChoose} onOpenLan={onOpenLan}>
          {simulated}
        </BrowserPrinters>
      </View>
    );
  // The note needs an empty `kinds`. With `['lan', 'usb']` there is neither a scan nor a note
  // here, since the footer leads to those two links.
  return (
    <View style={stepStyles.body}>
      {kinds.includes('bluetooth') && <NearbyPrinters onChoose={onChoose} />}
      {kinds.length === 0 && <Note tone="gold">{t(UNSUPPORTED_KEY)}</Note>}
      {simulated}
    </View>
  );
}

function NearbyPrinters({ onChoose }: ChooseProps) {
  const t = useT();
  const { found, isRunning, error, start } = useScan('bluetooth');
  // `void` matters: an effect may return only a cleanup function, and `start()` gives a promise.
  // The scan runs on mount, and again if `start` changes its identity.
  useEffect(() => void start(), [start]);
  // Bluetooth devices are sorted by name alone, so a printer with an unusual name lands in
  // `others`, where it can still be chosen.
  const { printers, others } = splitScanned(found);
  return (
    <Group
      title={t('printerSetup.pick.nearby')}
      right={
        !isRunning && (
          <TextLink label={t('printerSetup.pick.rescan')} icon={I.Refresh} onPress={() => void start()} />
        )
      }
    >
      {isRunning && found.length === 0 && <Busy>{t('printerSetup.pick.scanning')}</Busy>}
      {error && <Note tone="danger">{jobErrorLine(error.message, t)}</Note>}
      {printers.map(({ device }, at) => (
        <DeviceRow
          key={device.id}
          name={device.name}
          about={t('printerSetup.pick.thermalBt')}
          action={t('printerSetup.pick.choose')}
          isLikely={at === 0}
          onPress={() => onChoose(device)}
        />
      ))}
      {!isRunning && !error && found.length === 0 && <Note tone="gold">{t('printerSetup.pick.none')}</Note>}
      <OtherDevices found={others} about={t('printerSetup.pick.otherBt')} onChoose={onChoose} />
    </Group>
  );
}
