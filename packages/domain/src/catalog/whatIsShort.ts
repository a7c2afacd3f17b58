/** What may be taken for a choice of a package. */
interface Choice {
  name: string;
  minPick: number;
  /** Without what is no longer sold. */
  options: readonly { isOut: boolean }[];
}

/** The first choice that asks for more than there is. */
export interface ShortChoice {
  name: string;
  missing: number;
  /** Only for now: something of it is sold out. */
  isOut: boolean;
}

/** Why nobody can take the package now; null when somebody can. Without any choice there is nothing in it. */
export function whatIsShort(choices: readonly Choice[]): ShortChoice | 'empty' | null {
  if (choices.length === 0) return 'empty';
  for (const { name, minPick, options } of choices) {
    const missing = minPick - options.filter(({ isOut }) => !isOut).length;
    if (missing > 0) return { name, missing, isOut: options.length >= minPick };
  }
  return null;
}
