interface Known {
  id: string;
  code: string;
}

/** More are made in the settings, where they get names. */
const MOST_AT_ONCE = 100;

/**
 * The tables that are missing to a number, called after the highest one: "T4" behind "T3". Those that are rented by the
 * hour seat nobody. An id that exists already was made by an earlier try.
 */
export function tablesToAdd(
  tables: readonly Known[],
  rented: ReadonlySet<string>,
  count: number,
  ids: readonly string[],
): Known[] {
  const known = new Set(tables.map(({ id }) => id));
  const missing = Math.min(MOST_AT_ONCE, count - tables.filter(({ id }) => !rented.has(id)).length);
  const numbers = tables.map(({ code }) => Number.parseInt(code.replace(/^T/i, ''), 10) || 0);
  const highest = Math.max(0, ...numbers);
  return ids
    .filter((id) => !known.has(id))
    .slice(0, Math.max(0, missing))
    .map((id, at) => ({ id, code: `T${highest + at + 1}` }));
}
