import type { RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import { useEffect, useEffectEvent } from 'react';
import { refreshActiveTabs } from '../../api/bills/tabsCache';
import { errorStatus } from '../../api/http/errors';
import { fetchRentalApproval, fetchRentalApprovals } from '../../api/rental/rentalCorrections';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { createStore, useStore } from '../../platform/createStore';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import { useCapMode } from '../../session/permissions/useCan';
import { useSession } from '../../session/SessionContext';
import { refreshRentalBoard } from '../session/rentalStore';
import { unitCodeOf } from '../session/unitCode';

const WAITING_EVERY_MS = 3_000;
/** For requests of other tills when the stream is cut. */
const IDLE_EVERY_MS = 30_000;

const TELLING: ReadonlySet<string> = new Set(['rental_approvals_changed', 'connected']);

interface OwnersAnswer {
  isYes: boolean;
  /** Empty when the question was taken back. */
  text: string;
}

/** What the owner has not answered yet, whoever of the outlet asked. */
const waiting = createStore<readonly RentalApproval[]>([]);
export const useWaitingForOwner = () => useStore(waiting);

/** Whoever works this till by then hears the answer, too. */
const askedHere = new Set<string>();
/** Pages that are still open tell the answer themselves. */
const pages = new Map<string, (answer: OwnersAnswer) => void>();

let look = (): void => {};
/** Reads at once what the owner has said. */
export const lookForAnswers = () => look();

export function addQuestion(question: RentalApproval): void {
  askedHere.add(question.id);
  waiting.set((list) => [...list.filter(({ id }) => id !== question.id), question]);
  look();
}

/** Gives a page the answer for as long as it is open. Returns the function that leaves it. */
export function followQuestion(id: string, onAnswer: (answer: OwnersAnswer) => void): () => void {
  pages.set(id, onAnswer);
  return () => pages.delete(id);
}

/**
 * Keeps up with what waits for the owner, and brings the answer to the page that asked, or to whoever asked, wherever
 * they are in the till by then.
 */
export function useOwnersAnswers(outletId: string): void {
  const t = useT();
  const toast = useToast();
  const staffId = useSession({ optional: true })?.session.staffId;
  const isWaiting = useStore(waiting, (list) => list.length > 0);

  const tell = useEffectEvent((answer: RentalApproval) => {
    const { id, status, reason, table_id, requested_by } = answer;
    const isYes = status === 'approved';
    const text = answer.delivery_failed
      ? t('error.code.ownerNotReachable')
      : status === 'cancelled'
        ? ''
        : status === 'rejected' && reason
          ? t('rental.owner.rejectedTpl', { reason })
          : t(`rental.owner.${status}`);
    const tellPage = pages.get(id);
    if (tellPage) tellPage({ isYes, text });
    else if (text && (requested_by === staffId || askedHere.has(id))) {
      const told = [unitCodeOf(table_id), text].filter(Boolean).join(': ');
      toast.show(told, { tone: isYes ? 'success' : 'warn', ms: 8000, kind: 'mustAct' });
    }
    void Promise.all([refreshRentalBoard(outletId), refreshActiveTabs(outletId)]);
  });

  // Nobody else asks the owner anything, and the server would only refuse.
  const isAsking = useCapMode('rental.session.operate') !== 'deny';
  useEffect(() => {
    if (!isAsking) return;
    const reader = createReader(outletId, tell);
    look = reader.read;
    const endSignals = onOrderStreamSignal(
      (outlet, { kind }) => outlet === outletId && TELLING.has(kind) && reader.read(),
    );
    reader.read();
    return () => {
      look = () => {};
      endSignals();
      reader.end();
      waiting.set([]);
    };
  }, [outletId, isAsking]);
  useEffect(() => {
    const timer = tickSetInterval(() => look(), isWaiting ? WAITING_EVERY_MS : IDLE_EVERY_MS);
    return () => tickClearInterval(timer);
  }, [isWaiting]);
}

/** One read at a time: an older list that came later would bring back what has been answered. */
function createReader(outletId: string, tell: (answer: RentalApproval) => void) {
  let isReading = false;
  let again = false;
  let isOver = false;
  const readOnce = async () => {
    const { approvals } = await fetchRentalApprovals(outletId);
    const isIn =
      (list: readonly RentalApproval[]) =>
      ({ id }: RentalApproval) =>
        list.some((other) => other.id === id);
    const unlisted = waiting.get().filter((question) => !isIn(approvals)(question));
    const answers = (await Promise.all(unlisted.map(answerTo))).filter(({ status }) => status !== 'pending');
    if (isOver) return;
    waiting.set((list) => [
      ...approvals,
      ...list.filter((question) => !isIn([...approvals, ...answers])(question)),
    ]);
    for (const answer of answers) tell(answer);
  };
  const read = async () => {
    again = true;
    if (isReading) return;
    isReading = true;
    while (again && !isOver) {
      again = false;
      // Without an answer of the server nobody knows, and the next one tells.
      await readOnce().catch(() => {});
    }
    isReading = false;
  };
  return { read: () => void read(), end: () => (isOver = true) };
}

const answerTo = (question: RentalApproval): Promise<RentalApproval> =>
  fetchRentalApproval(question.id).catch((error) => {
    // Nobody here may ever hear of it, or it is gone.
    const isLost = [403, 404].includes(errorStatus(error) ?? 0);
    return { ...question, status: isLost ? 'cancelled' : 'pending' };
  });
