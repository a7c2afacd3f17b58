/*
 * Chooses between 'meja' and 'unit' for an outlet's places, and keeps the choice current as the
 * cached config and tables change. The rule itself is a plain function, which the hook runs on
 * both caches. Without a config, or with the feature off, the word is 'meja'.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import { useSyncExternalStore } from 'react';
import { peekCachedRentalConfig, subscribeRentalConfigCache } from '../api/rental/rentalConfig';
import { peekCachedTables, subscribeTablesCache } from '../api/tables/tables';
import { allOf } from '../platform/allOf';
import type { BoardWord } from '../shell/tablet/navEntries';

const PLAYED_AT_TABLES: readonly string[] = ['billiard', 'mahjong'];

type Rented = {
  units: readonly Pick<RentalConfig['units'][number], 'table_id' | 'outlet_id' | 'kelas_id'>[];
  kelas: readonly Pick<RentalConfig['kelas'][number], 'id' | 'category_id'>[];
  categories: readonly Pick<RentalConfig['categories'][number], 'id' | 'kind'>[];
};

/** What people call the places on the board: rooms, consoles and ponds are no tables, unless guests dine there, too. */
export function boardWord(
  { units, kelas, categories }: Rented,
  outletId: string,
  tables: readonly { id: string }[],
): BoardWord {
  const own = units.filter(({ outlet_id }) => outlet_id === outletId);
  const rented = new Set(own.map(({ table_id }) => table_id));
  const classes = new Set(own.map(({ kelas_id }) => kelas_id));
  // The kind hangs on the category, so the way leads from the outlet's units over their classes to
  // it. Classes used only by other outlets don't count.
  const kinds = new Set(kelas.flatMap(({ id, category_id }) => (classes.has(id) ? category_id : [])));
  const isTable = categories.some(({ id, kind }) => kinds.has(id) && PLAYED_AT_TABLES.includes(kind));
  // With P1 and P2 rented as 'other' and nothing else on the floor it is 'unit'; one more table
  // makes it 'meja'.
  return own.length === 0 || isTable || tables.some(({ id }) => !rented.has(id)) ? 'meja' : 'unit';
}

/**
 * Stands outside the hook to stay the same function, or React would subscribe anew at each render.
 */
const subscribe = (listener: () => void) =>
  allOf([subscribeRentalConfigCache(listener), subscribeTablesCache(listener)]);

export function useBoardWord(outletId = ''): BoardWord {
  const read = () => {
    const config = peekCachedRentalConfig();
    return config?.feature_enabled ? boardWord(config, outletId, peekCachedTables(outletId) ?? []) : 'meja';
  };
  return useSyncExternalStore(subscribe, read);
}
