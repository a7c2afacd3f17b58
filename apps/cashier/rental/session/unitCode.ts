import { peekRentalUnit } from '../../api/rental/rentalConfig';

/** What is written on a unit, for texts outside of the board. */
export const unitCodeOf = (tableId: string): string => peekRentalUnit(tableId)?.code ?? '';
