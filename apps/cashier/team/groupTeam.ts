import type { TeamPerson } from './teamView';

export interface TeamGroup {
  key: string;
  /** The business account, staff of every outlet, of some, or of none. */
  kind: 'biz' | 'all' | 'outlets' | 'none';
  outletIds: string[];
  people: TeamPerson[];
}

const ROLE_RANK = ['owner', 'admin', 'manager', 'accountant', 'cashier', 'waiter', 'kitchen'];

function byRole(a: TeamPerson, b: TeamPerson): number {
  const [first, second] = [ROLE_RANK.indexOf(a.role), ROLE_RANK.indexOf(b.role)];
  return first < 0 || second < 0 ? 0 : first - second;
}

const sortPeople = (people: readonly TeamPerson[]): TeamPerson[] =>
  [...people].sort(
    (a, b) =>
      Number(b.isSelf) - Number(a.isSelf) ||
      byRole(a, b) ||
      Number(a.kind === 'invite') - Number(b.kind === 'invite') ||
      a.name.localeCompare(b.name, 'id'),
  );

/** The business account first, then the staff by where they work. */
export function groupTeam(people: readonly TeamPerson[], outlets: readonly { id: string }[]): TeamGroup[] {
  const order = outlets.map(({ id }) => id);
  const account = people.filter(({ kind }) => kind !== 'staff');
  const groups = new Map<string, TeamGroup>();
  for (const person of people) {
    if (person.kind !== 'staff') continue;
    const place = placeOf(person, order);
    const group = groups.get(place.key) ?? { ...place, people: [] };
    group.people.push(person);
    groups.set(place.key, group);
  }
  return [
    ...(account.length > 0 ? [{ key: 'biz', kind: 'biz' as const, outletIds: [], people: account }] : []),
    ...[...groups.values()].sort((a, b) => rankOf(a, order) - rankOf(b, order) || a.key.localeCompare(b.key)),
  ].map((group) => ({ ...group, people: sortPeople(group.people) }));
}

function placeOf({ outletIds }: TeamPerson, order: string[]): Omit<TeamGroup, 'people'> {
  const ids = order.filter((id) => outletIds.includes(id));
  if (ids.length === 0) return { key: 'none', kind: 'none', outletIds: [] };
  if (ids.length > 1 && ids.length === order.length) return { key: 'all', kind: 'all', outletIds: ids };
  return { key: ids.join('+'), kind: 'outlets', outletIds: ids };
}

/** One outlet after the other, then those who work at several. */
function rankOf({ kind, outletIds }: TeamGroup, order: string[]): number {
  if (kind === 'all') return -1;
  if (kind === 'none') return 100_000;
  const first = order.indexOf(outletIds[0]!);
  return outletIds.length > 1 ? 1_000 + 10 * first + outletIds.length : first;
}
