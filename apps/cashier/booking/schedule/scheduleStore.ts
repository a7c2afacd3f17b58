import { createStore, useStore } from '../../platform/createStore';

/** What the paper beside the day shows. */
export type Paper =
  | { kind: 'list' }
  | { kind: 'month' }
  | { kind: 'new' }
  | { kind: 'booking'; id: string; isPaying?: boolean }
  | { kind: 'move'; id: string }
  | { kind: 'handOver'; staffId: string; date: string };

interface Schedule {
  /** Null is today, also after midnight. */
  date: string | null;
  paper: Paper;
  /** On a phone the paper lies at the foot until somebody opens it. */
  isOpen: boolean;
}

const LIST: Paper = { kind: 'list' };

/** Outlives a tablet that is turned or locked while somebody is on the phone. */
export const schedule = createStore<Schedule>({ date: null, paper: LIST, isOpen: false });
export const useSchedule = (): Schedule => useStore(schedule);

export const showDate = (date: string | null) =>
  schedule.set((now) => ({ ...now, date, paper: now.paper.kind === 'month' ? LIST : now.paper }));

export const openPaper = (paper: Paper) => schedule.set((now) => ({ ...now, paper, isOpen: true }));

/** Back to what has to be done next. */
export const closePaper = () => schedule.set((now) => ({ ...now, paper: LIST, isOpen: false }));

export const toggleList = () => schedule.set((now) => ({ ...now, isOpen: !now.isOpen }));
