import { shortName, titleRun } from '../text/shortName.ts';

interface Named {
  id: string;
  name: string;
  nickname?: string | null;
  archived_at?: string | null;
}

const wordsOf = (name: string) => name.split(/\s+/).filter(Boolean);
const keyOf = (name: string) => name.trim().toLocaleLowerCase('id');

/** "Budi Hartono" is "Budi H." beside another Budi. */
function initialled(name: string): string {
  const words = wordsOf(name);
  const next = words[titleRun(words) + 1];
  return next ? `${shortName(name)} ${[...next][0]!.toLocaleUpperCase('id')}.` : name.trim();
}

/**
 * What people at one outlet are called, by their ids: as short as tells them apart. A nickname stays as it is. Whoever
 * has left takes no name from the others.
 */
export function shortNamesOf(people: readonly Named[]): Map<string, string> {
  const names = new Map(
    people.map((person) => [
      person.id,
      person.nickname?.trim() || shortName(person.name) || person.name.trim(),
    ]),
  );
  for (const longer of [initialled, (name: string) => name.trim()]) {
    const taken = new Map<string, number>();
    for (const { id, archived_at } of people) {
      if (archived_at) continue;
      const key = keyOf(names.get(id)!);
      taken.set(key, (taken.get(key) ?? 0) + 1);
    }
    for (const { id, name, nickname, archived_at } of people) {
      const others = (taken.get(keyOf(names.get(id)!)) ?? 0) - (archived_at ? 0 : 1);
      if (others > 0 && !nickname?.trim()) names.set(id, longer(name));
    }
  }
  return names;
}
