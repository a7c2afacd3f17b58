import { useEffect, useEffectEvent } from 'react';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore, useStore } from '../../platform/createStore';

/** What takes the place of a unit's bill while something is done to it. */
export type UnitPage =
  | 'time'
  | 'pause'
  | 'more'
  | 'move'
  | 'guest'
  | 'discount'
  | 'history'
  | 'correct'
  | 'fine'
  | 'void'
  | 'movePlayer'
  | 'missed'
  /** The next guests begin before the last have paid. */
  | 'next'
  /** Others play there already, and the last guests' time has to get onto a bill. */
  | 'bill'
  /** The pane itself asks for a decision. */
  | 'decide';

interface OpenPage {
  tableId: string;
  page: UnitPage;
  /** However often it is pressed, it is one correction. */
  eventId: string;
  /** What was sent last, in words. */
  sent?: string;
  /** Nobody knows whether it has arrived. */
  isUnanswered?: boolean;
  /** What was chosen so far. It outlives the screen: a tablet turns while somebody types. */
  draft: object;
}

const open = createStore<OpenPage | null>(null);

export const openUnitPage = (tableId: string, page: UnitPage, draft: object = {}) =>
  open.set({ tableId, page, eventId: newClientEventId(), draft });
export const closeUnitPage = () => open.set(null);

/** A unit that another screen leads to, until the board has opened it. */
const wanted = createStore<string | null>(null);

export function leadToUnitPage(tableId: string, page?: UnitPage): void {
  if (page) openUnitPage(tableId, page);
  else closeUnitPage();
  wanted.set(tableId);
}

export function useWantedUnit(choose: (tableId: string) => void): void {
  const tableId = useStore(wanted);
  const open = useEffectEvent(choose);
  useEffect(() => {
    if (!tableId) return;
    wanted.set(null);
    open(tableId);
  }, [tableId]);
}

export function useUnitPage(tableId: string): OpenPage | null {
  const page = useStore(open);
  return page?.tableId === tableId ? page : null;
}

/** Gives a pane that asks for a decision what a page has: one id, and a choice that outlives it. */
export function useDecision(tableId: string): void {
  const page = useUnitPage(tableId);
  useEffect(() => {
    if (!page) openUnitPage(tableId, 'decide');
  }, [page, tableId]);
}

/** The form of the open page, and how to change it. */
export function usePageDraft<Draft extends object>(
  initial: Draft,
): [Draft, (change: Partial<Draft>) => void] {
  const page = useStore(open);
  return [
    { ...initial, ...(page?.draft as Partial<Draft> | undefined) },
    (change) => open.set((present) => present && { ...present, draft: { ...present.draft, ...change } }),
  ];
}

/** The id of what is sent now: something else than before is another correction. */
export function correctionId(what: string): string {
  const page = open.get();
  if (!page) return newClientEventId();
  const isOther = page.sent !== undefined && page.sent !== what;
  const eventId = isOther ? newClientEventId() : page.eventId;
  open.set({ ...page, eventId, sent: what, isUnanswered: false });
  return eventId;
}

export const markUnanswered = () => open.set((page) => page && { ...page, isUnanswered: true });

export const getUnitPageEventId = (): string => open.get()?.eventId ?? newClientEventId();
