import { PERSON_COLORS, PERSON_INK } from '../../kit/theme/personColors';

type ColorKey = keyof typeof PERSON_COLORS;
const KEYS = Object.keys(PERSON_COLORS) as `${ColorKey}`[];

export const STAFF_INITIALS_INK = PERSON_INK;

/** Somebody with a colour that this version doesn't know still has one. */
export const staffColor = (key: string | undefined): string =>
  PERSON_COLORS[key as unknown as ColorKey] ?? PERSON_COLORS[4];

/** For a new person: the key that the others use least. */
export function leastUsedColor(people: readonly { color: string; archived_at?: string | null }[]): string {
  const uses = (key: string) =>
    people.filter(({ color, archived_at }) => !archived_at && color === key).length;
  return KEYS.reduce((best, key) => (uses(key) < uses(best) ? key : best));
}
