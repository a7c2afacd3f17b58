import { CASH_COUNT_DENOMS, denomSum, RECEH_DENOM_KEY } from '@meradin/domain/shift/drawerCount';
import { applyMoneyKey } from '../../../kit/pad/applyMoneyKey';
import type { PadKey } from '../../../kit/pad/padKeys';

/** What the cashier has typed so far, as digits: empty is not the same as 0. */
export interface DrawerCount {
  /** Counted note by note, or typed as one sum. */
  by: 'notes' | 'total';
  total: string;
  /** By note, and the amount of the loose change. */
  pieces: Readonly<Partial<Record<string, string>>>;
}

export const NOTHING_COUNTED: DrawerCount = { by: 'notes', total: '', pieces: {} };

/** The rows of a count, in the order in which a drawer is emptied. */
export const COUNT_ROWS: readonly string[] = [...CASH_COUNT_DENOMS.map(String), RECEH_DENOM_KEY];

const MOST_PIECES_DIGITS = 5;

export const piecesOf = (count: DrawerCount, row: string): number => Number(count.pieces[row] ?? 0);

const allPieces = ({ pieces }: DrawerCount): Record<string, number> =>
  Object.fromEntries(
    Object.entries(pieces).flatMap(([row, digits]) => (digits ? [[row, Number(digits)]] : [])),
  );

export const totalCounted = (count: DrawerCount): number =>
  count.by === 'total' ? Number(count.total) : denomSum(allPieces(count));

export const hasCounted = (count: DrawerCount): boolean =>
  count.by === 'total' ? count.total !== '' : Object.values(count.pieces).some(Boolean);

/** For the owner who wants to know which notes were there; nothing for a sum. */
export function denominationsOf(count: DrawerCount): Record<string, number> | undefined {
  const counted = count.by === 'notes' ? allPieces(count) : {};
  return Object.keys(counted).length > 0 ? counted : undefined;
}

/** `row` is the one that takes the keys while counting by notes. `isNew`: the first key replaces what stands there. */
export function countWithKey(count: DrawerCount, row: string, key: PadKey, isNew: boolean): DrawerCount {
  if (count.by === 'total') return { ...count, total: applyMoneyKey(count.total, key, isNew) };
  const digits = applyMoneyKey(count.pieces[row] ?? '', key, isNew);
  if (row !== RECEH_DENOM_KEY && digits.length > MOST_PIECES_DIGITS) return count;
  return { ...count, pieces: { ...count.pieces, [row]: digits } };
}
