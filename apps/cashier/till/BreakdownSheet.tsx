import { useT } from '../i18n/I18nProvider';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { rincianRows } from './rincianRows';
import { SumRows } from './SumRows';
import { closeSheet } from './sheets';
import { useTotals } from './useTotals';

/** Every part of the total, where the foot shows them together. */
export function BreakdownSheet() {
  const t = useT();
  return (
    <ModalSheet open title={t('totals.title')} onClose={closeSheet}>
      <SumRows rows={rincianRows(useTotals())} />
    </ModalSheet>
  );
}
