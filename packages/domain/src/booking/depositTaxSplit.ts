import { mulDivHalfUp } from '../money/mulDiv.ts';

/** The tax inside a deposit, by tax code, in the proportion the order has it; a deposit paid back is negative. */
export function depositTaxSplit(
  deposit: number,
  orderTotal: number,
  taxes: Readonly<Record<string, number>>,
): Record<string, number> {
  if (deposit === 0 || orderTotal <= 0) return {};
  const counted = Math.min(Math.abs(deposit), orderTotal);
  const parts = Object.entries(taxes)
    .map(([code, tax]) => [code, mulDivHalfUp(counted, tax, orderTotal)] as const)
    .filter(([, part]) => part > 0);
  return Object.fromEntries(parts.map(([code, part]) => [code, Math.sign(deposit) * part]));
}
