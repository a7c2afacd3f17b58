import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import { pickCategoryName } from '../../../api/catalog/categories';

/** A rate in basis points, and when the region's tax office said that it is right. */
export interface SetRate {
  bp: number;
  confirmedAt: string | null;
}
export type SetRates = Readonly<Record<string, SetRate>>;

export interface HiburanRow {
  id: string;
  name: string;
  rate: SetRate | undefined;
}

const MOST_LEVELS = 9;

/** All categories at the top, and of those below them the ones with a rate of their own. */
export function hiburanRows(
  categories: readonly CatalogCategory[],
  rates: SetRates,
  locale: string,
): HiburanRow[] {
  const named = categories.map((category) => ({ ...category, name: pickCategoryName(category, locale) }));
  const ids = new Set(categories.map(({ id }) => id));
  // Whose parent is gone stands at the top itself.
  const parentOf = ({ id, parent_id = '' }: CatalogCategory) =>
    parent_id !== id && ids.has(parent_id) ? parent_id : '';
  const rowsOf = (parent: string, path: readonly string[]): HiburanRow[] =>
    named
      .filter((category) => parentOf(category) === parent)
      .sort((a, b) => a.display_order - b.display_order || a.name.localeCompare(b.name))
      .flatMap(({ id, name }) => {
        const names = [...path, name];
        const row = { id, name: names.join(' › '), rate: rates[id] };
        return [
          ...(parent === '' || row.rate ? [row] : []),
          ...(names.length < MOST_LEVELS ? rowsOf(id, names) : []),
        ];
      });
  return rowsOf('', []);
}

/** Another rate has to be confirmed anew. Undefined: the category isn't taxed. */
export function withRate(rates: SetRates, id: string, bp: number | undefined): SetRates {
  if (rates[id]?.bp === bp) return rates;
  const { [id]: _before, ...others } = rates;
  return bp === undefined ? others : { ...others, [id]: { bp, confirmedAt: null } };
}

/** What somebody has edited of the rates, null where it is taxed no more. Another device may change the others. */
export type RateEdits = Readonly<Record<string, SetRate | null>>;

export const editsOf = (saved: SetRates, next: SetRates): RateEdits =>
  Object.fromEntries(
    Object.keys({ ...saved, ...next })
      .filter((id) => saved[id]?.bp !== next[id]?.bp || saved[id]?.confirmedAt !== next[id]?.confirmedAt)
      .map((id) => [id, next[id] ?? null]),
  );

export const withEdits = (saved: SetRates, edits: RateEdits): SetRates =>
  Object.fromEntries(
    Object.entries({ ...saved, ...edits }).flatMap(([id, rate]) => (rate ? [[id, rate]] : [])),
  );

export const withAllRates = (rates: SetRates, bp: number): SetRates =>
  Object.keys(rates).reduce((now, id) => withRate(now, id, bp), rates);
