import { REACHES, type Reach, reachOf } from '../../api/http/serverAddress';

export interface MenuAddress {
  url: string;
  reach: Reach;
}

/** Where the code of a table leads. `bases` are the ways to the server, of which most phones should find it. */
export function menuAddress(token: string, bases: readonly string[]): MenuAddress {
  const rank = (base: string) => REACHES.indexOf(reachOf(base));
  const known = bases.map((base) => base.trim().replace(/\/+$/, '')).filter(Boolean);
  const [base = ''] = known.sort((one, other) => rank(one) - rank(other));
  return { url: `${base}/${encodeURIComponent(token)}`, reach: reachOf(base) };
}
