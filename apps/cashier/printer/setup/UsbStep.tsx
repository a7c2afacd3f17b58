/*
 * Lists the devices on the USB cable and lets one be chosen. `useScan` supplies the results; they
 * are divided by what each device says of itself, and both halves lead to `onChoose`. The scan
 * starts on mount, on request, and when the app comes back to the front.
 */
import { useEffect } from 'react';
import { View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useOnAppResume } from '../../kit/load/useOnAppResume';
import { Note } from '../../kit/settings/Note';
import type { PrinterDevice } from '../printerDevice';
import { jobErrorLine } from '../printerErrors';
import { OtherDevices } from './OtherDevices';
import { Busy, DeviceRow, Group, TextLink } from './parts';
import { stepStyles } from './stepStyles';
import { useScan } from './useScan';

/** What hangs on the cable. */
export function UsbStep({ onChoose }: { onChoose: (device: PrinterDevice) => void }) {
  const t = useT();
  const { found, isRunning, error, start } = useScan('usb');
  // `void` keeps the promise from being returned to React as if it were a cleanup.
  useEffect(() => void start(), [start]);
  // The system asks for leave to use the cable in a window of its own.
  useOnAppResume(() => void start({ quiet: true }), true);
  // USB devices are judged by their own flag, not by name as over Bluetooth. A missing `isPrinter`
  // counts as false, so such a device goes to `others` and can still be picked. With no printers
  // at all that list starts open. A `sameModel` of 2 means two attached devices share one id: they
  // make one row, and a note gives the number.
  const printers = found.filter(({ isPrinter }) => isPrinter);
  const others = found.filter(({ isPrinter }) => !isPrinter);
  return (
    <View style={stepStyles.body}>
      <Group
        title={t('printerSetup.usb.attached')}
        right={
          !isRunning && (
            <TextLink label={t('printerSetup.pick.rescan')} icon={I.Refresh} onPress={() => void start()} />
          )
        }
      >
        {isRunning && found.length === 0 && <Busy>{t('printerSetup.usb.scanning')}</Busy>}
        {error && <Note tone="danger">{jobErrorLine(error.message, t)}</Note>}
        {found
          .filter(({ sameModel }) => sameModel > 1)
          .map(({ device, sameModel: n }) => (
            <Note key={device.id} tone="gold">
              {t('printerSetup.usb.sameModelTpl', { n, name: device.name })}
            </Note>
          ))}
        {printers.map(({ device }, at) => (
          <DeviceRow
            key={device.id}
            name={device.name}
            about={t('printerSetup.usb.thermal')}
            action={t('printerSetup.pick.choose')}
            isLikely={at === 0}
            onPress={() => onChoose(device)}
          />
        ))}
        {!isRunning && !error && printers.length === 0 && (
          <Note tone="gold">{t(`printerSetup.usb.${others.length > 0 ? 'onlyOthers' : 'none'}`)}</Note>
        )}
        <OtherDevices found={others} about="USB" isOpenAtFirst={printers.length === 0} onChoose={onChoose} />
      </Group>
    </View>
  );
}
