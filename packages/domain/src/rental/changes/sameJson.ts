/** Whether two values say the same as JSON: key order never matters, and nothing is the same as null. */
export function sameJson(a: unknown, b: unknown): boolean {
  if (!isObject(a) || !isObject(b)) return (a ?? null) === (b ?? null);
  if (Array.isArray(a) !== Array.isArray(b)) return false;
  const keys = keysOf(a);
  return (
    keys.length === keysOf(b).length && keys.every((key) => Object.hasOwn(b, key) && sameJson(a[key], b[key]))
  );
}

function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null;
}

const keysOf = (value: Record<string, unknown>): string[] =>
  Object.keys(value).filter((key) => Array.isArray(value) || (value[key] ?? null) !== null);
