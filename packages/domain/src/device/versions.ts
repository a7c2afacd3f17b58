/** -1, 0 or 1; null when one of them is no version such as "2.10.1". */
export function compareDottedVersions(a: string, b: string): -1 | 0 | 1 | null {
  const [left, right] = [parts(a), parts(b)];
  if (!left || !right) return null;
  // Runs to the end of the longer version and reads missing parts as 0, so "2.1" equals "2.1.0".
  // Parts compare as numbers: 2.10 is above 2.9.
  for (let index = 0; index < Math.max(left.length, right.length); index++) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0);
    if (difference !== 0) return difference < 0 ? -1 : 1;
  }
  return 0;
}

function parts(version: string): number[] | null {
  const texts = version.trim().split('.');
  return texts.every((text) => /^\d+$/.test(text)) ? texts.map(Number) : null;
}

/**
 * A version that can't be read gives null, which counts as not below.
 */
export const isBelowMinimumVersion = (current: string, minimum: string) =>
  compareDottedVersions(current, minimum) === -1;
