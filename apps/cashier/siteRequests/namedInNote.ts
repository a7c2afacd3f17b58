import { isNameTitle } from '@meradin/domain/text/shortName';
import { getServiceTeam } from '../service/people/useServiceStaff';

/** What customers write around the name of whom they ask for. */
const ASKING = new Set(
  'kalau kalo bisa boleh mau minta tolong request sama dengan ya aja saja with please'.split(' '),
);

const wordsOf = (text: string) =>
  text
    .toLocaleLowerCase('id')
    .split(/[^\p{L}\p{N}]+/u)
    .filter(Boolean);

/**
 * Whom a customer asks for, as in "Sama Andi ya". Of two who are called so, nobody, and also where the note says more:
 * "putri saya" is a daughter, and "jangan Andi" the opposite.
 */
export function namedInNote(note: string): string | null {
  const name = wordsOf(note).filter((word) => !ASKING.has(word) && !isNameTitle(word));
  // After the name only: "Makasih, Rina" is signed by Rina.
  if (name.at(-1) === 'makasih') name.pop();
  if (name.length === 0) return null;
  const { working, off } = getServiceTeam();
  const [person, ...others] = [...working, ...off].filter((each) => {
    const known = wordsOf(`${each.name} ${each.nickname ?? ''}`);
    return name.every((word) => known.includes(word));
  });
  return person && others.length === 0 ? person.id : null;
}
