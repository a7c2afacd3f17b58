import type { CartLine, NewCartLine } from './cartLine';
import type { LinePerson } from './serviceLine';

type People = readonly LinePerson[];
type Kind = LinePerson['kind'];

export const mainOf = (people: People = []): LinePerson | undefined =>
  people.find(({ kind }) => kind === 'utama');

export const secondOf = (people: People = []): LinePerson | undefined =>
  people.find((person) => person !== mainOf(people));

/** Whoever is left alone does the work. */
function compose(main: LinePerson | undefined, second: LinePerson | undefined): People {
  if (!main) return second ? [{ ...second, kind: 'utama' }] : [];
  return second ? [{ ...main, kind: 'utama' }, second] : [{ ...main, kind: 'utama' }];
}

/**
 * A tap on somebody for one of the two places. Whoever has it already leaves it, and whoever has the other one swaps.
 * A second person who is new comes as `kind`.
 */
export function pickPerson(
  people: People,
  place: 'main' | 'second',
  picked: Omit<LinePerson, 'kind'>,
  kind: Kind = 'asisten',
): People {
  const [main, second] = [mainOf(people), secondOf(people)];
  const person = { staffId: picked.staffId, name: picked.name, kind };
  const isMain = main?.staffId === picked.staffId;
  const isSecond = second?.staffId === picked.staffId;
  if (place === 'main') {
    if (isMain) return compose(undefined, second);
    return isSecond ? compose(second, main && { ...main, kind: second.kind }) : compose(person, second);
  }
  if (isSecond) return compose(main, undefined);
  return isMain ? compose(second, person) : compose(main, person);
}

export const setSecondKind = (people: People, kind: Kind): People => {
  const second = secondOf(people);
  return second && mainOf(people)
    ? people.map((each) => (each === second ? { ...each, kind } : each))
    : people;
};

export const isSamePeople = (one: People = [], other: People = []): boolean =>
  one.length === other.length &&
  one.every(({ staffId, kind }, at) => staffId === other[at]!.staffId && kind === other[at]!.kind);

/** Nobody performs a charge, and the parts of a package belong to whoever does the package. */
export const takesPeople = ({ cls, parentLocalId }: NewCartLine | CartLine): boolean =>
  cls !== 'biaya_lain' && !parentLocalId;

/** Work that is nobody's yet: nobody would earn on it. */
export const lacksPeople = (line: CartLine): boolean =>
  line.cls === 'service' && takesPeople(line) && !line.people?.length;
