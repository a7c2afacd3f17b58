/** Rows by id, as the caller has them at hand: a `Map`, or a record as it comes from JSON. */
export type ById<T> = ReadonlyMap<string, T> | Readonly<Record<string, T>>;

export function lookUp<T>(rows: ById<T>, id: string): T | undefined {
  if (rows instanceof Map) return rows.get(id);
  // An id such as "constructor" must not find what every object inherits.
  return Object.hasOwn(rows, id) ? (rows as Readonly<Record<string, T>>)[id] : undefined;
}
