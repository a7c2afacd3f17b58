import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';

/** What is written on a unit, for texts outside of the board. */
export const unitCodeOf = (tableId: string): string =>
  peekCachedRentalConfig()?.units.find(({ table_id }) => table_id === tableId)?.code ?? '';
