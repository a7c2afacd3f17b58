import { isOnlyHere } from '../../api/http/serverAddress';

export interface MenuAddress {
  url: string;
  /** Other phones don't find it. */
  isOnlyHere: boolean;
}

/** Where the code of a table leads. `bases` are the ways to the server, the best known first. */
export function menuAddress(token: string, bases: readonly string[]): MenuAddress {
  const known = bases.map((base) => base.trim().replace(/\/+$/, '')).filter(Boolean);
  const base = known.find((each) => !isOnlyHere(each)) ?? known[0] ?? '';
  return { url: `${base}/${encodeURIComponent(token)}`, isOnlyHere: !base || isOnlyHere(base) };
}
