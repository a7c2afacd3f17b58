/** "1/3" for a part of one unit that guests have cut between them; undefined for everything else. */
export function cutPieceOf(quantity: number): string | undefined {
  const parts = Math.round(1 / quantity);
  const isPiece = quantity > 0 && quantity < 1 && Math.abs(quantity * parts - 1) < 1e-4;
  return isPiece ? `1/${parts}` : undefined;
}
