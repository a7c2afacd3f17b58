export interface DoorChoice {
  id: string;
  startsOn: string;
  endsOn: string;
  createdAt: string;
  cancelled: boolean;
  frozen: boolean;
  /** Runs, but has no visits left. */
  usedUp?: boolean;
  /** Each visit takes one of those that were paid. */
  limited?: boolean;
}

/** What counts first stands first. */
const STANDS = ['running', 'frozen', 'usedUp', 'upcoming', 'ended'] as const;

function standOf({ startsOn, endsOn, frozen, usedUp }: DoorChoice, day: string): (typeof STANDS)[number] {
  if (frozen) return 'frozen';
  if (day < startsOn) return 'upcoming';
  if (day > endsOn) return 'ended';
  return usedUp ? 'usedUp' : 'running';
}

/** Of all memberships of one person, the one that counts on that day. Whoever has one that runs gets in by it. */
export function pickDoorMembership<Choice extends DoorChoice>(
  memberships: readonly Choice[],
  day: string,
): Choice | null {
  const standing = memberships.filter(({ cancelled }) => !cancelled);
  const [first] = standing.sort((a, b) => {
    const stand = standOf(a, day);
    return (
      STANDS.indexOf(stand) - STANDS.indexOf(standOf(b, day)) ||
      (stand === 'upcoming' ? a.startsOn.localeCompare(b.startsOn) : 0) ||
      // Nobody loses a visit who may come as often as they like.
      (stand === 'running' ? Number(a.limited ?? false) - Number(b.limited ?? false) : 0) ||
      b.endsOn.localeCompare(a.endsOn) ||
      b.createdAt.localeCompare(a.createdAt)
    );
  });
  return first ?? null;
}
