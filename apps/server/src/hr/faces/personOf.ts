import type { FaceNumbers } from '../../core/faceFinder.ts';

export interface KnownFace {
  id: string;
  /** Of several pictures. */
  numbers: readonly FaceNumbers[];
}

/** Pictures of one person mostly lie below 0.4, those of two people above 0.5. */
const SAME_PERSON = 0.46;
/** Whoever looks like two people is asked to look again, before the hours go to the wrong one. */
const CLEARLY = 0.05;

/** The person whose face it is, or null where nobody comes near enough, or two do. */
export function personOf(numbers: FaceNumbers, known: readonly KnownFace[]): string | null {
  const [best, second] = known
    .map((face) => ({
      id: face.id,
      distance: Math.min(...face.numbers.map((one) => distance(one, numbers))),
    }))
    .sort((a, b) => a.distance - b.distance);
  if (!best || best.distance > SAME_PERSON) return null;
  return second && second.distance - best.distance < CLEARLY ? null : best.id;
}

export const isSamePerson = (a: FaceNumbers, b: FaceNumbers): boolean => distance(a, b) <= SAME_PERSON;

const distance = (a: FaceNumbers, b: FaceNumbers): number =>
  Math.sqrt(a.reduce((sum, value, at) => sum + (value - (b[at] ?? 0)) ** 2, 0));
