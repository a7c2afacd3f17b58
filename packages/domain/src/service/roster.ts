import { workingOn } from './workingOn.ts';

type Person = Parameters<typeof workingOn>[0] & { id: string; name: string; nickname?: string | null };

/** Who serves at an outlet on a day. */
export interface Roster<P> {
  working: readonly P[];
  /** Have the day off. */
  off: readonly P[];
  /** Several people serve here, though perhaps not today: each line says whose work it is. */
  isTeam: boolean;
  /** Nobody else is here: all work is theirs, whoever stands at the till. */
  only: P | null;
}

export function rosterOn<P extends Person>(people: readonly P[], date: string): Roster<P> {
  const called = ({ name, nickname }: P) => nickname?.trim() || name;
  const serving = people
    .filter(({ archived_at, serves }) => !archived_at && serves)
    .sort((one, other) => called(one).localeCompare(called(other), 'id'));
  const working = serving.filter((person) => workingOn(person, date));
  return {
    working,
    off: serving.filter((person) => !working.includes(person)),
    isTeam: serving.length > 1,
    only: working.length === 1 ? working[0]! : null,
  };
}
