import { useEffect, useEffectEvent } from 'react';
import { refreshActiveTabs } from '../../api/bills/tabsCache';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import { fetchRentalApproval } from '../../api/rental/rentalCorrections';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { createStore, useStore } from '../../platform/createStore';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import { refreshRentalBoard } from '../session/rentalStore';

export const ASK_EVERY_MS = 3_000;

interface Question {
  id: string;
  session: Pick<RentalSession, 'outlet_id' | 'table_id'>;
}

/** Whose page was left before the owner answered. */
const open = createStore<readonly Question[]>([]);

const without = (id: string) => open.get().filter((question) => question.id !== id);
/** Its page is open again, or it was answered. */
export const takeUpQuestion = (id: string) => open.set(without(id));
export const leaveQuestion = (question: Question) => open.set([...without(question.id), question]);

/** Tells whoever asked what the owner has said, wherever they are in the till by then. */
export function useOwnersAnswers(): void {
  const t = useT();
  const toast = useToast();
  const questions = useStore(open);

  const look = useEffectEvent(async ({ id, session }: Question) => {
    const { status, reason } = await fetchRentalApproval(id);
    if (status === 'pending' || !open.get().some((question) => question.id === id)) return;
    takeUpQuestion(id);
    if (status === 'cancelled') return;
    const { outlet_id, table_id } = session;
    const unit = peekCachedRentalConfig()?.units.find((each) => each.table_id === table_id)?.code;
    const answer =
      status === 'rejected' && reason
        ? t('rental.owner.rejectedTpl', { reason })
        : t(`rental.owner.${status}`);
    const tone = status === 'approved' ? 'success' : 'warn';
    toast.show([unit, answer].filter(Boolean).join(': '), { tone, ms: 8000 });
    await Promise.all([refreshRentalBoard(outlet_id), refreshActiveTabs(outlet_id)]);
  });
  useEffect(() => {
    if (questions.length === 0) return undefined;
    // Without an answer of the server nobody knows, and the next one tells.
    const ask = () => questions.map((question) => look(question).catch(() => undefined));
    const timer = tickSetInterval(ask, ASK_EVERY_MS);
    return () => tickClearInterval(timer);
  }, [questions]);
}
