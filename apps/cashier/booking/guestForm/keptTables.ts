import type { FloorTable } from '@meradin/wire/tables/tables';
import { USUAL_SEATS } from '../../tables/edit/tableDraft';

type Table = Pick<FloorTable, 'id' | 'seats'>;

/** How many can sit there. Tables of which nobody has said it count like most. */
export const seatsAt = (tables: readonly Table[]): number =>
  tables.reduce((sum, { seats }) => sum + (seats || USUAL_SEATS), 0);

/** The tables of a party after a tap: as many as it needs, and then another tap means another table. */
export function afterTap<T extends Table>(
  kept: readonly T[],
  tapped: T,
  { size, canShare }: { size: number; canShare: (table: T) => boolean },
): readonly T[] {
  const others = kept.filter(({ id }) => id !== tapped.id);
  if (others.length < kept.length) return others.length > 0 ? others : kept;
  const isShort = kept.length > 0 && seatsAt(kept) < size;
  return isShort && [...kept, tapped].every(canShare) ? [...kept, tapped] : [tapped];
}
