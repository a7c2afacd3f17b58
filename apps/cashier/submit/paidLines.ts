/** Lines of a cart that were paid while it still shows them: whenever it is stored, they stay out. */
const paid = new Map<string, ReadonlySet<string>>();

export function markPaidLines(cartKey: string, lineIds: readonly string[]): void {
  if (lineIds.length > 0) paid.set(cartKey, new Set([...(paid.get(cartKey) ?? []), ...lineIds]));
}

export function withoutPaidLines<Line>(
  cartKey: string,
  lines: readonly Line[],
  idOf: (line: Line) => string,
): readonly Line[] {
  const marked = paid.get(cartKey);
  if (!marked) return lines;
  const unpaid = lines.filter((line) => !marked.has(idOf(line)));
  if (unpaid.length < lines.length) return unpaid;
  // The cart has let go of them all.
  paid.delete(cartKey);
  return lines;
}

export const forgetPaidLines = (cartKey: string): void => {
  paid.delete(cartKey);
};
