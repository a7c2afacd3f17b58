type Fields = Record<string, unknown>;

export const isSame = (a: unknown, b: unknown): boolean => JSON.stringify(a) === JSON.stringify(b);

const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const namesOf = (...records: Fields[]) => new Set(records.flatMap(Object.keys));

/** What the person changed since `base` stays; everything else becomes as the server has it now. */
export function rebaseDraft<Draft>(mine: Draft, base: Draft, theirs: Draft): Draft {
  if (isSame(mine, base)) return theirs;
  if (!isRecord(mine) || !isRecord(base) || !isRecord(theirs)) return mine;
  const merged: Fields = { ...mine };
  for (const name of namesOf(base, theirs)) {
    const value = rebaseDraft(mine[name], base[name], theirs[name]);
    if (value === undefined) delete merged[name];
    else merged[name] = value;
  }
  return merged as Draft;
}

/** The fields, such as "name.id-ID", that both sides have changed to something else. */
export function draftConflicts(mine: unknown, base: unknown, theirs: unknown, path = ''): string[] {
  if (isSame(mine, base) || isSame(theirs, base) || isSame(mine, theirs)) return [];
  if (!isRecord(mine) || !isRecord(base) || !isRecord(theirs)) return [path];
  return [...namesOf(mine, base, theirs)].flatMap((name) =>
    draftConflicts(mine[name], base[name], theirs[name], path ? `${path}.${name}` : name),
  );
}
