import type { BusinessTypeSlug } from '../outlet/businessType.ts';

const IN_PIECES: readonly BusinessTypeSlug[] = ['penjahit', 'reparasi_sepatu'];

/** Shoes and dresses come in no bag, and some of them are fetched before the others. */
export const isLeftInPieces = (businessType: string | null | undefined): boolean =>
  (IN_PIECES as readonly (string | null | undefined)[]).includes(businessType);
