interface Known {
  id: string;
  code: string;
}

const numberOf = ({ code }: Known): number => Number.parseInt(code.replace(/^T/i, ''), 10) || 0;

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
  const highest = Math.max(0, ...tables.map(numberOf));
  return ids
    .filter((id) => !known.has(id))
    .slice(0, Math.max(0, missing))
    .map((id, at) => ({ id, code: `T${highest + at + 1}` }));
}

/** What this setup has made above a number, the highest ones first. Tables that were there before stay. */
export function tablesTooMany(
  tables: readonly Known[],
  rented: ReadonlySet<string>,
  count: number,
  ids: readonly string[],
): Known[] {
  const seated = tables.filter(({ id }) => !rented.has(id));
  return seated
    .filter(({ id }) => ids.includes(id))
    .sort((one, other) => numberOf(other) - numberOf(one))
    .slice(0, Math.max(0, seated.length - count));
}
