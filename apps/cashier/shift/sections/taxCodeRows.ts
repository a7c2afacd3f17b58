/** As tax returns list them. */
const CODES = ['PPN', 'PPN_BM', 'PB1', 'PAJAK_HIBURAN'];
const placeOf = (code: string) => (CODES.includes(code) ? CODES.indexOf(code) : CODES.length);

/** A sum of taxes by what they are; without a code what sales of earlier tills only knew the sum of. */
export function taxCodeRows(
  total: number,
  byCode: Readonly<Record<string, number>> = {},
): { code?: string; amount: number }[] {
  const rows: { code?: string; amount: number }[] = Object.keys(byCode)
    .sort((a, b) => placeOf(a) - placeOf(b))
    .flatMap((code) => (byCode[code] ? { code, amount: byCode[code] } : []));
  const rest = rows.reduce((left, { amount }) => left - amount, total);
  return rest === 0 ? rows : [...rows, { amount: rest }];
}
