import { Id } from '@meradin/wire/fields';
import type { RefusalCode } from '@meradin/wire/refusalCodes';
import Type, { type Static, type TObject } from 'typebox';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, type Table, table } from '../core/store/table.ts';
import { outlets } from './outlets.ts';

interface Versioned {
  outlet_id: string;
  version: number;
}

/**
 * Rules that an outlet keeps under its own id; without a row it follows the usual ones. Whoever has read an older
 * version is refused with the code `stale`.
 */
export function outletRules<S extends TObject>(
  name: string,
  {
    schema,
    usual,
    stale,
    steps,
  }: {
    schema: S;
    usual: Omit<Static<S>, 'outlet_id'>;
    stale: RefusalCode;
    steps?: Record<string, string>;
  },
) {
  type Rules = Static<S> & Versioned;
  const { outlet_id: _, ...fields } = schema.properties;
  const rows = table(name, Type.Object({ id: Id, ...fields }), { steps }) as Table<
    { id: string; version: number },
    'business'
  >;

  const of = (db: Db, outlet_id: string): Static<S> => {
    const { id: _, ...own } = db.find(rows, outlet_id) ?? { id: '' };
    return { outlet_id, ...usual, ...own } as unknown as Static<S>;
  };
  const change = (
    db: Db,
    outletId: string,
    { expected_version, ...change }: { expected_version: number } & Partial<Static<S>>,
  ): Static<S> => {
    const { id } = db.get(outlets, outletId);
    const { outlet_id: _, ...before } = of(db, id) as Rules;
    if (before.version !== expected_version) refuse(409, stale);
    const after = { ...before, ...change, id, version: before.version + 1 } as RowOf<typeof rows>;
    db.put(rows, after);
    return of(db, id);
  };
  return { of, change, rows };
}
