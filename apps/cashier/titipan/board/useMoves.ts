import type { TitipanWorkers } from '@meradin/wire/titipan/titipanBlock';
import { useCallback, useMemo, useRef, useState } from 'react';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { moveTitipan, UNDO_MS } from '../../api/titipan/titipanWrites';
import { useT } from '../../i18n/I18nProvider';
import { ECHO_MS } from '../../kit/modal/useIsSeen';
import { useToast } from '../../kit/toast/useToast';
import type { Goods } from './goods';
import { saidNumber } from './goodsWords';

export interface Moving {
  goods: Goods;
  to: 'started' | 'ready' | 'notReady';
}

/** As the list of work shows it. */
export interface WorkGoods extends Goods {
  /** It is ready, and keeps its place for a moment. Null: nobody can take it back any more. */
  undo?: (() => void) | null;
}

type Held = ReadonlyMap<string, (() => void) | null>;
const NONE: Held = new Map();

/**
 * Moves goods on. From the tap on the device has it, and for a while it can be taken back. What has become ready stays
 * in its place meanwhile: the next tap must not hit a neighbour that has just moved up.
 */
export function useMoves() {
  const t = useT();
  const toast = useToast();
  const [held, hold] = useState(NONE);
  const taps = useRef(new Map<string, number>());

  async function move({ goods, to }: Moving, workers?: TitipanWorkers): Promise<void> {
    const { order_id: id, status, customer_name: name } = goods;
    const about = { nota: saidNumber(goods), name };
    const back = () => hold((all) => new Map([...all].filter(([each]) => each !== id)));
    const moved = moveTitipan(goods, to, workers);
    const undo = () => {
      void moved.then((cancel) => cancel());
      back();
    };
    // Before the device has stored it, or the list would jump for a moment.
    if (to === 'ready' && status !== 'ready') {
      hold((all) => new Map(all).set(id, undo));
      setTimeout(() => hold((all) => letGo(all, id)), UNDO_MS);
    }
    try {
      await moved;
      toast.show(t(status === to ? 'titipanWorker.changed' : `titipanBoard.moved.${to}`, about), {
        tone: 'success',
        ms: UNDO_MS,
        action: { label: t('titipanBoard.undo'), onPress: undo },
      });
    } catch {
      back();
      toast.show(t('titipanHandover.failed'), { tone: 'danger' });
    }
  }

  /** Runs what a tap on an order means, unless it is the echo of the last one. */
  const once = useCallback((id: string, run: () => void) => {
    const now = performance.now();
    const isEcho = now - (taps.current.get(id) ?? Number.NEGATIVE_INFINITY) < ECHO_MS;
    taps.current.set(id, now);
    if (!isEcho) run();
  }, []);

  const placed = useMemo(
    () =>
      (goods: readonly Goods[]): readonly WorkGoods[] => {
        if (held.size === 0) return goods;
        // The server may have given it another id meanwhile.
        const undoOf = new Map([...held].map(([id, undo]) => [resolveOrderId(id), undo]));
        return goods.map((each) => {
          const undo = undoOf.get(resolveOrderId(each.order_id));
          return each.status === 'ready' && undo !== undefined ? { ...each, status: 'started', undo } : each;
        });
      },
    [held],
  );
  return { move, once, placed };
}

/** They leave together, once the last of them can't be taken back. */
function letGo(all: Held, id: string): Held {
  const next = all.has(id) ? new Map(all).set(id, null) : all;
  return [...next.values()].some(Boolean) ? next : NONE;
}
