import { createStore } from '../../platform/createStore';

export interface DoorClass {
  name: string;
  startsAt: string;
  isAttended: boolean;
}

/** Whoever has a place in a class that begins or runs now may come in for it. The timetable fills this in. */
export const doorClasses = createStore<((customerId: string, now: number) => DoorClass | null) | null>(
  null,
  'device',
);
