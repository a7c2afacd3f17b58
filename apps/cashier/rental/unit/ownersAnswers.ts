import { useEffect, useEffectEvent } from 'react';
import { refreshActiveTabs } from '../../api/bills/tabsCache';
import { errorStatus } from '../../api/http/errors';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { fetchRentalApproval } from '../../api/rental/rentalCorrections';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { createStore, useStore } from '../../platform/createStore';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import { refreshRentalBoard } from '../session/rentalStore';
import { unitCodeOf } from '../session/unitCode';

const ASK_EVERY_MS = 3_000;

interface Question {
  id: string;
  session: Pick<RentalSession, 'outlet_id' | 'table_id'>;
}

interface OwnersAnswer {
  isYes: boolean;
  /** Empty when the question was taken back. */
  text: string;
}

/** What the owner has not answered yet. */
const open = createStore<readonly Question[]>([]);
/** Pages that are still open tell the answer themselves. */
const pages = new Map<string, (answer: OwnersAnswer) => void>();

const isOpen = (id: string) => open.get().some((question) => question.id === id);
export const dropQuestion = (id: string) => open.set(open.get().filter((question) => question.id !== id));

/** Gives a page the answer for as long as it is open. Returns the function that leaves it. */
export function followQuestion(question: Question, onAnswer: (answer: OwnersAnswer) => void): () => void {
  pages.set(question.id, onAnswer);
  if (!isOpen(question.id)) open.set([...open.get(), question]);
  return () => pages.delete(question.id);
}

/** Brings what the owner has said to the page that asked, or to whoever asked, wherever they are in the till by then. */
export function useOwnersAnswers(): void {
  const t = useT();
  const toast = useToast();
  const isWaiting = useStore(open).length > 0;

  const look = useEffectEvent(async ({ id, session }: Question) => {
    const { status, reason } = await fetchRentalApproval(id);
    if (status === 'pending' || !isOpen(id)) return;
    dropQuestion(id);
    const isYes = status === 'approved';
    const text =
      status === 'cancelled'
        ? ''
        : status === 'rejected' && reason
          ? t('rental.owner.rejectedTpl', { reason })
          : t(`rental.owner.${status}`);
    const { outlet_id, table_id } = session;
    const tellPage = pages.get(id);
    if (tellPage) tellPage({ isYes, text });
    else if (text) {
      const told = [unitCodeOf(table_id), text].filter(Boolean).join(': ');
      toast.show(told, { tone: isYes ? 'success' : 'warn', ms: 8000 });
    }
    await Promise.all([refreshRentalBoard(outlet_id), refreshActiveTabs(outlet_id)]);
  });
  useEffect(() => {
    if (!isWaiting) return undefined;
    // Without an answer of the server nobody knows, and the next one tells.
    const ask = () =>
      open.get().map((question) =>
        look(question).catch((error) => {
          // Nobody here may ever hear of it, or it is gone.
          if ([403, 404].includes(errorStatus(error) ?? 0)) dropQuestion(question.id);
        }),
      );
    const timer = tickSetInterval(ask, ASK_EVERY_MS);
    return () => tickClearInterval(timer);
  }, [isWaiting]);
}
