/** A change in which everything that a form sends for "nothing" is null, so that the field is emptied. */
export function emptied<Fields extends object>(
  change: Fields,
): { [Name in keyof Fields]: Fields[Name] | null } {
  return Object.fromEntries(
    Object.entries(change).map(([name, value]) => [name, isNothing(value) ? null : value]),
  ) as never;
}

const isNothing = (value: unknown): boolean =>
  value === '' ||
  value === -1 ||
  (typeof value === 'object' && value !== null && Object.keys(value).length === 0);
