import { createStore } from '../../platform/createStore';

export interface DoorClass {
  name: string;
  startsAt: string;
  isAttended: boolean;
  /** By a package, a course, a trial or a bill: whatever became of their membership, they owe nothing for it. */
  isPaid: boolean;
}

export type DoorClassOf = (customerId: string, now: number) => DoorClass | null;

/** Whoever has a place in a class that begins or runs now may come in for it. The timetable fills this in. */
export const doorClasses = createStore<DoorClassOf | null>(null, 'device');
