import { encode } from 'uqr';

/** The squares of a QR code, true for dark, row by row and without a margin. */
export const qrModules = (text: string): boolean[][] => encode(text, { ecc: 'M', border: 0 }).data;
