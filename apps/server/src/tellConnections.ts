import type { Connection } from './core/connection.ts';
import { ownBusinesses } from './core/ownBusinesses.ts';
import { plainLine } from './core/plainLine.ts';
import type { Store } from './core/store/store.ts';

/** What the start says of the world outside, and how a setting names one of the businesses here. */
export async function tellConnections(store: Store, connections: readonly Connection[]): Promise<string[]> {
  const told = await Promise.all(connections.map((connection) => connection.tell()));
  const businesses = ownBusinesses(store).map(({ id, name }) => {
    const has = connections.flatMap((connection) => connection.tellOf?.(id) ?? []);
    return `  ${id}  ${[plainLine(name), ...has].join(', ')}`;
  });
  // The names may be many, and whoever looks into a log reads its end.
  return [
    ...(businesses.length > 0
      ? ['A setting for one of your businesses begins with its id, as in ID=VALUE:', ...businesses]
      : []),
    ...told.flat(),
  ];
}
