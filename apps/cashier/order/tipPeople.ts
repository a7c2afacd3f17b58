import { addAmounts } from '@meradin/domain/money/amounts';
import type { CartLine } from './cartLine';
import type { LinePerson } from './serviceLine';

/** Whoever has worked on an order, in the order of its lines. */
export function peopleOn(order: readonly CartLine[]): LinePerson[] {
  const people = new Map<string, LinePerson>();
  for (const person of order.flatMap((line) => line.people ?? [])) {
    if (!people.has(person.staffId)) people.set(person.staffId, person);
  }
  return [...people.values()];
}

/** A tip is for whoever has done most of the work. What somebody sold counts only where nobody else was there. */
export function tipPersonOf(order: readonly CartLine[]): LinePerson | null {
  const worth = ({ staffId }: LinePerson) =>
    addAmounts(
      order
        .filter(
          ({ cls, people = [] }) => cls === 'service' && people.some((each) => each.staffId === staffId),
        )
        .map(({ price, qty }) => price * qty),
    );
  const people = peopleOn(order);
  if (people.length === 1) return people[0]!;
  return people.reduce<LinePerson | null>(
    (best, person) => (worth(person) > (best ? worth(best) : 0) ? person : best),
    null,
  );
}
