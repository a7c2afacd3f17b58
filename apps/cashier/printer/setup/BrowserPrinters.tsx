/*
 * Offers a page's ways to a printer: devices already granted, the browser's own pickers for USB
 * and serial, and the network by way of the server. Scans started on mount fill the granted list.
 * A granted row or a successful pick ends in onChoose, while the network row only calls onOpenLan.
 * What is drawn depends on the platform's link kinds and on the server's answer.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Note } from '../../kit/settings/Note';
import { printerLinks } from '../../platform/printer/printerLink';
import type { PrinterDevice } from '../printerDevice';
import { jobErrorLine, tellLinkError } from '../printerErrors';
import { UNSUPPORTED_KEY } from '../printSupport';
import { DeviceRow, Group, TextLink } from './parts';
import { asPrinterDevice } from './scan';
import { useScan } from './useScan';
import { useServerWay } from './useServerWay';

/**
 * Read once when the module loads, so the effect below needn't list it as a dependency.
 */
const { kinds } = printerLinks;

/** A browser asks the person itself, in a list of its own, and remembers what they allowed. */
export function BrowserPrinters({
  onChoose,
  onOpenLan,
  children,
}: {
  onChoose: (device: PrinterDevice) => void;
  /**
   * No device is known yet at this point, so nothing is passed along.
   */
  onOpenLan: () => void;
  /** Other printers. What the server says late stands below them, so that none moves away under a finger. */
  children: ReactNode;
}) {
  const t = useT();
  // The checks below ask for an explicit false before they say that the network is shut. An answer
  // that is still open shows neither the network row nor such a note.
  const hasServerWay = useServerWay();
  // With no kinds and no answer yet this is false: the group has no heading, but the unsupported
  // note waits too.
  const hasAnyWay = kinds.length > 0 || hasServerWay === true;
  const [error, setError] = useState<Error | null>(null);
  const usb = useScan('usb');
  const serial = useScan('serial');
  // Taken out of the scan objects so that the effect depends on the two functions alone, not on
  // objects that also carry the results.
  const startUsb = usb.start;
  const startSerial = serial.start;
  useEffect(() => {
    if (kinds.includes('usb')) void startUsb({ quiet: true });
    if (kinds.includes('serial')) void startSerial({ quiet: true });
  }, [startUsb, startSerial]);

  const pick = async (kind: 'usb' | 'serial', options?: { anyDevice: boolean }) => {
    // An error from the last try would otherwise stay on screen while the next picker is open.
    setError(null);
    try {
      const seen = await printerLinks.pick!(kind, options);
      // No device means that nothing was picked, which is no error: the screen stays as it is.
      if (seen) onChoose(asPrinterDevice(seen, kind));
    } catch (cause) {
      setError(tellLinkError(cause, 'printer.error.connectFailed'));
    }
  };
  // USB goes first, and the row at 0 is marked as the likely one: with one USB and one serial
  // device, that is the USB one. While the list is empty, the row for the USB picker carries the
  // mark instead.
  const granted = [...usb.found, ...serial.found];
  return (
    <>
      {granted.length > 0 && (
        <Group title={t('printerSettings.web.grantedLabel')}>
          {granted.map(({ device }, at) => (
            <DeviceRow
              key={device.id}
              name={device.name}
              about={device.transport === 'usb' ? 'USB' : t('printerSetup.pick.otherBt')}
              action={t('printerSetup.pick.choose')}
              isLikely={at === 0}
              onPress={() => onChoose(device)}
            />
          ))}
        </Group>
      )}
      <Group title={hasAnyWay ? t('printerSettings.web.pickLabel') : undefined}>
        {kinds.includes('usb') && (
          <DeviceRow
            name={t('printerSettings.web.pickUsb')}
            about={t('printerSettings.web.pickUsbSub')}
            action={t('printerSettings.web.open')}
            isLikely={granted.length === 0}
            onPress={() => void pick('usb')}
          />
        )}
        {kinds.includes('serial') && (
          <DeviceRow
            name={t('printerSettings.web.pickBluetooth')}
            about={t('printerSettings.web.pickBluetoothSub')}
            action={t('printerSettings.web.open')}
            onPress={() => void pick('serial')}
          />
        )}
        {hasServerWay && (
          <DeviceRow
            name={t('printerSettings.web.pickLan')}
            about={t('printerSettings.web.pickLanSub')}
            action={t('printerSetup.pick.choose')}
            onPress={onOpenLan}
          />
        )}
        {kinds.includes('usb') && (
          <TextLink
            label={t('printerSettings.web.usbShowAll')}
            icon={I.Help}
            onPress={() => void pick('usb', { anyDevice: true })}
          />
        )}
        {error && <Note tone="danger">{jobErrorLine(error.message, t)}</Note>}
        {!hasAnyWay && hasServerWay === false && <Note tone="gold">{t(UNSUPPORTED_KEY)}</Note>}
      </Group>
      {children}
      {hasServerWay === false && <Note>{t('printerSettings.web.lanShut')}</Note>}
    </>
  );
}
