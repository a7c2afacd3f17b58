import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { followTitipanBoard, peekTitipanBoard, subscribeTitipanBoard } from '../../api/titipan/board';
import { pendingTitipan, subscribePendingTitipan } from '../../api/titipan/pendingWrites';
import { useCatalog } from '../../catalog/useCatalog';
import { type Goods, goodsOf } from './goods';

/** All that customers have left at the outlet, with what this till knows more of it. Null until it is known. */
export function useGoods(outletId: string): readonly Goods[] | null {
  useEffect(() => followTitipanBoard(outletId), [outletId]);
  const rows = useSyncExternalStore(subscribeTitipanBoard, () => peekTitipanBoard(outletId));
  const pending = useSyncExternalStore(subscribePendingTitipan, pendingTitipan);
  const { knownItemsById } = useCatalog();
  return useMemo(
    () => (rows || pending.queued.length > 0 ? goodsOf(rows ?? [], pending, knownItemsById) : null),
    [rows, pending, knownItemsById],
  );
}
