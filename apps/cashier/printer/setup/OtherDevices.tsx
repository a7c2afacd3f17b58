/*
 * Folds a list of doubtful devices behind a link that tells how many there are. Choosing one hands
 * its device to the caller.
 */
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import type { PrinterDevice } from '../printerDevice';
import { DeviceRow, TextLink } from './parts';
import type { FoundPrinter } from './scan';

/** What doesn't look like a printer, yet may be one. */
export function OtherDevices(props: {
  found: readonly FoundPrinter[];
  about: string;
  isOpenAtFirst?: boolean;
  onChoose: (device: PrinterDevice) => void;
}) {
  const t = useT();
  // Null until the link is pressed: so long, isOpenAtFirst decides, even if it changes later.
  // After that the person's choice stands; if the list began open, the first press stores false.
  const [chosen, setOpen] = useState<boolean | null>(null);
  const isOpen = chosen ?? props.isOpenAtFirst ?? false;
  const { found } = props;
  // Comes after the hooks, since React needs them to run in each render.
  if (found.length === 0) return null;
  return (
    <>
      <TextLink
        label={t('printerSetup.pick.othersTpl', { n: found.length })}
        icon={isOpen ? I.ChevronU : I.ChevronD}
        expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
      />
      {isOpen &&
        found.map(({ device }) => (
          <DeviceRow
            key={device.id}
            name={device.name}
            about={props.about}
            icon={I.Smartphone}
            action={t('printerSetup.pick.choose')}
            onPress={() => props.onChoose(device)}
          />
        ))}
    </>
  );
}
