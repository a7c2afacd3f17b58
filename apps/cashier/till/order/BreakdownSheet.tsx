import { useCart } from '../../cart/cartStore';
import { useTotals } from '../../cart/useTotals';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { closeSheet } from '../sheets';
import { rincianRows } from './rincianRows';
import { SumRows } from './SumRows';

/** Every part of the total, where the foot shows them together. */
export function BreakdownSheet() {
  const t = useT();
  return (
    <ModalSheet open title={t('totals.title')} onClose={closeSheet}>
      <SumRows
        rows={rincianRows(
          useTotals(),
          useCart(({ discount }) => discount),
        )}
      />
    </ModalSheet>
  );
}
