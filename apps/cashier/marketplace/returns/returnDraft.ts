import type { MarketplaceOrder, ReturnTask } from '@meradin/wire/marketplace/marketplaceOrders';
import { apiErrorCode, errorStatus, gotNoAnswer, wasNotSent } from '../../api/http/errors';
import {
  fetchReturnTask,
  peekMarketplaceInbox,
  recordReturnOutcome,
  saveMarketplaceInbox,
} from '../../api/marketplace/marketplaceOrders';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore } from '../../platform/createStore';
import { allGood, hasChosen, NONE, type Outcome, outcomeOf, type Picks, taskAfter } from './outcome';

export interface ReturnDraft {
  outletId: string;
  order: MarketplaceOrder;
  task: ReturnTask;
  picks: Picks;
  caseNo: string;
  /** Kept until the server answers, so that the same can be sent again. */
  eventId: string;
  isSaving?: boolean;
  /** It was sent and nobody knows whether it arrived: nothing may change before there is an answer. */
  isUnsure?: boolean;
  failure?: unknown;
}

/** What somebody is writing down about a parcel that came back. Above the screens: a tablet turns and locks. */
export const returnDraft = createStore<ReturnDraft | null>(null);
export const closeReturn = () => returnDraft.set(null);

const freshFor = (task: ReturnTask) => ({ task, picks: {}, eventId: newClientEventId() });

export const openReturn = (outletId: string, order: MarketplaceOrder, task: ReturnTask) =>
  returnDraft.set({ outletId, order, caseNo: '', ...freshFor(task) });

function edit(change: (draft: ReturnDraft) => Partial<ReturnDraft>): void {
  returnDraft.set((draft) =>
    !draft || draft.isSaving || draft.isUnsure
      ? draft
      : { ...draft, ...change(draft), eventId: newClientEventId() },
  );
}

export const setUnits = (lineId: string, outcome: Outcome, units: number) =>
  edit(({ picks }) => ({
    picks: { ...picks, [lineId]: { ...NONE, ...picks[lineId], [outcome]: units } },
  }));
export const setAllGood = () => edit(({ task }) => ({ picks: allGood(task) }));
export const setCaseNo = (caseNo: string) => edit(() => ({ caseNo }));

/** True once it is written down. Otherwise the draft says why not. */
export async function saveReturn(): Promise<boolean> {
  const draft = returnDraft.get();
  if (!draft || draft.isSaving || !hasChosen(draft.picks)) return false;
  const { task, picks, eventId } = draft;
  /** Nothing, when the sheet was closed meanwhile or shows another parcel. */
  const tell = (change: Partial<ReturnDraft>) =>
    returnDraft.set((now) => (now?.eventId === eventId ? { ...now, ...change } : now));
  tell({ isSaving: true, failure: undefined });
  try {
    await recordReturnOutcome(task.id, outcomeOf(task, picks, draft));
  } catch (failure) {
    const isUnsure =
      gotNoAnswer(failure) ||
      (errorStatus(failure) ?? 0) >= 500 ||
      (draft.isUnsure === true && wasNotSent(failure));
    if (apiErrorCode(failure) !== 'marketplace_return_outcome_changed') {
      tell({ isSaving: false, isUnsure: isUnsure || undefined, failure });
      return false;
    }
    // Somebody else was faster: these units were chosen for figures that no longer hold.
    const known = await fetchReturnTask(task.id).catch(() => undefined);
    tell({ isSaving: false, isUnsure: undefined, failure, ...(known && freshFor(known)) });
    return false;
  }
  noteOutcome(draft);
  returnDraft.set((now) => (now?.eventId === eventId ? null : now));
  return true;
}

/** The list knows it at once, and an answer that was under way doesn't bring the task back. */
function noteOutcome({ outletId, order, task, picks }: ReturnDraft): void {
  const inbox = peekMarketplaceInbox(outletId);
  if (!inbox) return;
  const left = taskAfter(task, picks);
  const sections = inbox.sections.map((section) => ({
    ...section,
    orders: section.orders.map((each) => (each.id === order.id ? { ...each, return_task: left } : each)),
  }));
  void saveMarketplaceInbox(outletId, { ...inbox, sections });
}
