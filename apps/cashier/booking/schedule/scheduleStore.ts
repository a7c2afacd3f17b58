import { getPairing } from '../../api/device/pairing';
import { clockNow } from '../../api/http/serverClock';
import { outletDayAt } from '../../api/outlet/outlets';
import { createStore, useStore } from '../../platform/createStore';

/** To whom and when a booking is to move, as far as somebody has said. */
export interface MoveWish {
  /** Null: whoever is free. */
  staffId?: string | null;
  /** Where several people serve them: who does which line. */
  byLine?: Readonly<Record<string, string | null>>;
  startMin?: number;
  /** Somebody else was quicker there. */
  takenMin?: number;
}

/** What the paper beside the day shows. */
export type Paper =
  | { kind: 'list' }
  /** Afterwards what was being planned goes on. */
  | { kind: 'month'; then: Paper }
  | { kind: 'new' }
  /** By a code: the customer has agreed to how much. */
  | { kind: 'booking'; id: string; isPaying?: boolean | 'code' }
  | ({ kind: 'move'; id: string } & MoveWish)
  | { kind: 'handOver'; staffId: string; date: string };

interface Schedule {
  /** Null is today, also after midnight. */
  date: string | null;
  paper: Paper;
  /** On a phone the paper lies at the foot until somebody opens it. */
  isOpen: boolean;
  /** The business day on which somebody has chosen all that. */
  chosenOn: string;
}

/** The business day of this till's outlet. */
export const tillDayAt = (at: number): string => outletDayAt(getPairing()?.outletId ?? '', at);

const LIST: Paper = { kind: 'list' };

/** Outlives a tablet that is turned or locked while somebody is on the phone. */
const BEGUN: Schedule = { date: null, paper: LIST, isOpen: false, chosenOn: '' };
export const schedule = createStore<Schedule>(BEGUN, 'choice');
export const useSchedule = (): Schedule => useStore(schedule);

/** Whoever comes on another day looks at that day, whatever they had looked up before. */
const change = (next: (now: Schedule) => Schedule) =>
  schedule.set((now) => {
    const chosenOn = tillDayAt(clockNow());
    return next(now.chosenOn === chosenOn ? now : { ...BEGUN, chosenOn });
  });
export const beginDay = () => change((now) => now);

export const showDate = (date: string | null) =>
  change((now) => {
    const { paper } = now;
    if (paper.kind !== 'month') return { ...now, date };
    return { ...now, date, paper: paper.then, isOpen: paper.then !== LIST };
  });

/** To look for a day that the tabs don't have. */
export const openMonth = () =>
  change((now) => {
    const { paper } = now;
    const then = paper.kind === 'new' || paper.kind === 'move' ? paper : LIST;
    return paper.kind === 'month' ? now : { ...now, paper: { kind: 'month', then }, isOpen: true };
  });

export const openPaper = (paper: Paper) => change((now) => ({ ...now, paper, isOpen: true }));

/** Its sheet was closed: coming back to the paper must not ask for the money once more. */
export const endPaying = (id: string) =>
  schedule.set((now) =>
    now.paper.kind === 'booking' && now.paper.id === id ? { ...now, paper: { kind: 'booking', id } } : now,
  );

/** Back to what has to be done next. */
export const closePaper = () => change((now) => ({ ...now, paper: LIST, isOpen: false }));

/** Goes on from what was done on a paper. Whoever has opened another one meanwhile stays there. */
export function leavePaper(done: Paper, next: Paper = LIST): void {
  const { paper } = schedule.get();
  const isSame = paper.kind === done.kind && idOf(paper) === idOf(done);
  if (!isSame) return;
  if (next === LIST) closePaper();
  else openPaper(next);
}

const idOf = (paper: Paper): string | undefined =>
  'id' in paper ? paper.id : 'staffId' in paper ? paper.staffId : undefined;

export const toggleList = () => change((now) => ({ ...now, isOpen: !now.isOpen }));
