/*
 * Wraps the list of parked orders in a modal sheet and counts them in the subtitle, which is left
 * out when there are none. The caller holds the open state, and the list's own props pass through
 * unchanged.
 */
import { useEditorText } from '../catalog/editor/useEditorText';
import { I } from '../kit/icons/I';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { ParkedOrderList, type ParkedOrderListProps } from './ParkedOrderList';

/** Orders that were put aside. */
export function ParkedOrdersSheet(props: ParkedOrderListProps & { open: boolean; onClose: () => void }) {
  const t = useEditorText();
  const { open, onClose, ...list } = props;
  const n = list.parked.length;
  return (
    <ModalSheet
      open={open}
      title={t('parkedOrders.title')}
      subtitle={n > 0 ? t('parkedOrders.countTpl', { n }) : undefined}
      icon={I.Hold}
      width={560}
      onClose={onClose}
    >
      <ParkedOrderList {...list} />
    </ModalSheet>
  );
}
