import { useRef } from 'react';
import { apiErrorCode } from '../../api/http/errors';
import { refreshTitipanBoard } from '../../api/titipan/board';
import { newClientEventId } from '../../api/write/clientEventId';
import { holdPaymentWhile } from '../../api/write/paymentInProgress';
import { isRefusal } from '../../api/write/refusal';
import { useAttempt } from '../../kit/load/useAttempt';
import type { Goods } from '../board/goods';

/** By which the server knows a change that it has had, and what it was made on. */
export interface Signed {
  client_event_id: string;
  made_on: string;
}

/** A change that only the server can make. What is sent again after a lost answer happens once. */
export function useOrderChange({
  outlet_id,
  updated_at,
}: Pick<Goods, 'order_id' | 'outlet_id' | 'updated_at'>) {
  const last = useRef<{ content: string; signed: Signed } | null>(null);
  /** The last one of which nobody knows whether it happened. */
  const unanswered = useRef<(() => Promise<unknown>) | null>(null);
  const { busy, attempt } = useAttempt({ failedKey: 'titipanHandover.failed', inToast: true });

  /** Null when nothing came of it: the person has read why. */
  async function send<Answer>(
    content: object,
    post: (signed: Signed) => Promise<Answer>,
  ): Promise<{ answer: Answer } | null> {
    const text = JSON.stringify(content);
    if (last.current?.content !== text) {
      last.current = {
        content: text,
        signed: { client_event_id: newClientEventId(), made_on: updated_at },
      };
    }
    const { signed } = last.current;
    const ask = () => post(signed);
    let done: { answer: Answer } | null = null;
    await attempt(async () => {
      try {
        const answer = await holdPaymentWhile(() =>
          ask().catch(async (error) => {
            const before = unanswered.current;
            if (!isRefusal(error)) unanswered.current = ask;
            // It has ended by what was asked before: its answer says with which money.
            const ended =
              before && apiErrorCode(error) === 'titipan_not_open' && (await before().catch(() => null));
            if (ended) return ended as Answer;
            throw error;
          }),
        );
        last.current = null;
        unanswered.current = null;
        done = { answer };
      } catch (error) {
        if (isRefusal(error)) last.current = null;
        throw error;
      } finally {
        void refreshTitipanBoard(outlet_id);
      }
    });
    return done;
  }
  return { isBusy: busy, send };
}
