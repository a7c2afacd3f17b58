import { formatQtyID } from '@meradin/domain/money/formatQtyID';

/** How many there are of something, with the points of the money and goods beside it: "1.334,5" in each language. */
export const fmtCount = (value: number): string => formatQtyID(value);
