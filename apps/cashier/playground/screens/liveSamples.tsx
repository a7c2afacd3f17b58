/*
 * Two samples that show what the outlet really has: its latest sale in the refund sheet, and an
 * open order in the order sheet. Where there is none, a small sheet says so, so that a press on
 * the row never seems to do nothing.
 */
import { useEffect, useState } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { listRecentOrders, type RecentOrder } from '../../api/transactions/recentOrders';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { OrderSheet } from '../../orderBoard/OrderSheet';
import { useOrderBoard } from '../../orderBoard/useOrderBoard';
import { RefundLineSheet } from '../../transactions/refund/RefundLineSheet';

interface LiveSampleProps {
  onClose: () => void;
}

const NO_SALE = 'Belum ada penjualan di outlet ini.';
const NO_BILL = 'Tidak ada pesanan terbuka di outlet ini.';

const Nothing = ({ onClose, children }: LiveSampleProps & { children: string }) => (
  <ModalSheet onClose={onClose} title="Contoh" width={420}>
    <Text>{children}</Text>
  </ModalSheet>
);

/** The real thing, of which nothing can be given back here. */
export function LatestSale({ onClose }: LiveSampleProps) {
  const outletId = useTillOutlet()?.id ?? '';
  // Undefined while the answer is awaited, null when there is no sale or the request failed.
  const [order, setOrder] = useState<RecentOrder | null>();
  useEffect(() => {
    let isWanted = true;
    listRecentOrders({ outletId, limit: 5 }).then(
      ([latest]) => isWanted && setOrder(latest ?? null),
      () => isWanted && setOrder(null),
    );
    return () => {
      // After a change of outlet or a close, a late answer is dropped.
      isWanted = false;
    };
  }, [outletId]);
  if (order === undefined) return null;
  if (!order) return <Nothing onClose={onClose}>{NO_SALE}</Nothing>;
  return <RefundLineSheet order={order} onClose={onClose} onChanged={() => {}} />;
}

export function OldestBill({ onClose }: LiveSampleProps) {
  const { cards, state } = useOrderBoard();
  const [card] = cards;
  // A card that is there is shown even if the board is still loading; the empty message waits
  // until loading has ended.
  if (card) return <OrderSheet card={card} onResume={onClose} onClose={onClose} />;
  return state.kind === 'loading' ? null : <Nothing onClose={onClose}>{NO_BILL}</Nothing>;
}
