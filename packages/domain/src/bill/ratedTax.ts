import { formatQtyID } from '../money/formatQtyID.ts';

const FIELDS = { PPN: 'ppn_bp', PB1: 'pb1_bp', PPN_BM: 'ppn_bm_bp' } as const;
type TaxCode = keyof typeof FIELDS;

/** "PB1 10%", as guests read it. A tax without one rate for all keeps its code alone. */
export function ratedTax(
  code: string,
  rates: Partial<Record<(typeof FIELDS)[TaxCode], number>> | undefined,
): string {
  const points = rates?.[FIELDS[code as TaxCode]];
  return points ? `${code} ${formatQtyID(points / 100)}%` : code;
}
