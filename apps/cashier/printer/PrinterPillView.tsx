/*
 * Shows a printer's health as a pill: printerPill picks tone and label from the health record, and
 * a clock time fills the label only when given.
 */
import { useT } from '../i18n/I18nProvider';
import { Pill } from '../kit/settings/Pill';
import { usePrinterHealth } from './printerHealth';
import { clockLabel, printerPill } from './printerPill';

export function PrinterPillView({ printerId }: { printerId: string }) {
  const t = useT();
  const { status, okAt } = usePrinterHealth(printerId);
  const { tone, labelKey, at } = printerPill(status, okAt);
  return (
    <Pill tone={tone} dot>
      {at === undefined ? t(labelKey) : t(labelKey, { time: clockLabel(at) })}
    </Pill>
  );
}
