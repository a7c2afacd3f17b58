/** Rules and conditions are stored as JSON that older versions wrote too, so nothing about them is certain. */
export function recordOf(value: unknown): Readonly<Record<string, unknown>> | null {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : null;
}

export function wholeNumber(value: unknown): number {
  return Number.isFinite(value) ? Math.trunc(value as number) : 0;
}

export function finiteNumber(value: unknown): number {
  return Number.isFinite(value) ? (value as number) : 0;
}
