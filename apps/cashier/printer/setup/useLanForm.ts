/*
 * Holds what is typed for a network printer and turns it into a device. Connecting checks the
 * values as they stand then: a failed check keeps an error key for the screen, a passed one clears
 * it and hands the device to the caller.
 */
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import type { PrinterDevice } from '../printerDevice';

const ADDRESS = /^(\d{1,3}\.){3}\d{1,3}$/;

interface LanPrinter {
  name: string;
  address: string;
  port: string;
}

/** The printer that was typed, or the key of what is wrong with it. */
export function readLanPrinter(typed: LanPrinter, defaultName: string): PrinterDevice | string {
  const address = typed.address.trim();
  const port = Number.parseInt(typed.port, 10);
  if (!ADDRESS.test(address)) return 'printerSettings.lan.errors.invalidIP';
  // An empty port parses to NaN, which fails both comparisons; written as a negation, the check
  // rejects that too.
  if (!(port > 0 && port < 65_536)) return 'printerSettings.lan.errors.invalidPort';
  return { id: `${address}:${port}`, name: typed.name.trim() || defaultName, transport: 'lan' };
}

export function useLanForm(onChoose: (device: PrinterDevice) => void) {
  const t = useT();
  const defaultName = t('printerSettings.lan.defaultName');
  const [typed, setTyped] = useState<LanPrinter>({ name: defaultName, address: '', port: '9100' });
  const [errorKey, setErrorKey] = useState('');
  return {
    typed,
    errorKey,
    change: (changes: Partial<LanPrinter>) => setTyped((now) => ({ ...now, ...changes })),
    connect() {
      const read = readLanPrinter(typed, defaultName);
      setErrorKey(typeof read === 'string' ? read : '');
      if (typeof read !== 'string') onChoose(read);
    },
  };
}
