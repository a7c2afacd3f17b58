import type { MembershipRow } from '@meradin/wire/membership/memberships';
import { createStore } from '../../platform/createStore';

/** Somebody who stands at the door. */
export interface DoorCase {
  customerId: string;
  name: string;
  fromScan: boolean;
  /** What the server knows of somebody whom the till doesn't. */
  found?: readonly MembershipRow[];
  /** When they go in by themselves. */
  insideAt?: number;
  /** Somebody wants them to wait. */
  isHeld?: boolean;
  /** They went in, and nobody else has come since. */
  isInside?: boolean;
  /** Somebody else stands there now, and nobody has said whether they went in. */
  isPassed?: boolean;
  /** By what they came in: a class, whatever became of their membership. */
  isForClass?: boolean;
}

export interface DoorCases {
  /** Large, in the middle of the screen. */
  shown: DoorCase | null;
  /** Who may not enter steps aside, so that the queue goes on. The last one stands first. */
  aside: readonly DoorCase[];
  /** The outlet's business day on which they came. */
  day?: string;
}

/** Outlives its screen: somebody may renew at the till meanwhile. */
export const doorCases = createStore<DoorCases>({ shown: null, aside: [] });

/** Who stood here yesterday doesn't any more. */
export const beginDoorDay = (day: string): void =>
  doorCases.set((cases) => (cases.day === day ? cases : { shown: null, aside: [], day }));

const others = (aside: readonly DoorCase[], customerId: string) =>
  aside.filter((each) => each.customerId !== customerId);

export const showCase = (shown: DoorCase): void =>
  doorCases.set((cases) => ({ ...cases, shown, aside: others(cases.aside, shown.customerId) }));

/** Their green would be read as the answer to the one who stands there now. Whoever is in already makes room. */
const passed = (shown: DoorCase | null): DoorCase | null =>
  !shown || shown.isInside ? null : { ...shown, isPassed: true };

/** Nobody knows who stands there now. */
export const passShown = (): void => doorCases.set((cases) => ({ ...cases, shown: passed(cases.shown) }));

export const setAside = (one: DoorCase): void =>
  doorCases.set((cases) => ({
    ...cases,
    shown: cases.shown?.customerId === one.customerId ? null : passed(cases.shown),
    aside: [one, ...others(cases.aside, one.customerId)],
  }));

/** Somebody else has come while the server was asked, and is the one who stands there. */
export const setAsideLate = (one: DoorCase): void =>
  doorCases.set((cases) => ({ ...cases, aside: [one, ...others(cases.aside, one.customerId)] }));

/** They are to wait after all. */
export const holdShown = (): void =>
  doorCases.set((cases) =>
    cases.shown ? { ...cases, shown: { ...cases.shown, insideAt: undefined, isHeld: true } } : cases,
  );

export const endCase = (customerId: string): void =>
  doorCases.set((cases) => ({
    ...cases,
    shown: cases.shown?.customerId === customerId ? null : cases.shown,
    aside: others(cases.aside, customerId),
  }));
