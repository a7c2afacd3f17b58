/*
 * Lists the rows of the order's sums in a modal sheet. They are built from the current totals and
 * the cart's discount on each render, and are passed on whole, without the shortening that
 * FootSums applies.
 */
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { closeSheet } from '../sheets';
import { rincianRows } from './rincianRows';
import { SumRows } from './SumRows';
import { useOrderSums } from './useOrderSums';

/** Every part of the total, where the foot shows them together. */
export function BreakdownSheet() {
  const t = useT();
  return (
    <ModalSheet title={t('totals.title')} onClose={closeSheet}>
      <SumRows
        rows={rincianRows(
          useOrderSums().totals,
          useCart(({ discount }) => discount),
        )}
      />
    </ModalSheet>
  );
}
