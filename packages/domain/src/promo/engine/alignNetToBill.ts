import { largestRemainder } from '../../money/largestRemainder.ts';
import { mulDivHalfUp } from '../../money/mulDiv.ts';
import { extractInclusiveTax } from '../../money/percent.ts';
import { firstById } from './lineViews.ts';
import type { BillLine } from './readBill.ts';
import type { PromoUnit } from './types.ts';

/**
 * Sets the net part of the pieces on lines whose price includes tax, so that together they equal the drop
 * of the tax-free part as the bill computes it. Without this the bill and its promotions differ by a rupiah.
 */
export function alignNetToBill(pieces: readonly PromoUnit[], lines: readonly BillLine[]): void {
  const byLine = new Map<string, PromoUnit[]>();
  for (const piece of pieces) {
    const onLine = byLine.get(piece.lineId);
    if (onLine) onLine.push(piece);
    else byLine.set(piece.lineId, [piece]);
  }
  for (const line of firstById(lines).values()) {
    const onLine = byLine.get(line.id);
    if (onLine && line.taxBp > 0 && !line.fixed && line.lineGross > 0) alignLine(onLine, line);
  }
}

function alignLine(pieces: readonly PromoUnit[], line: BillLine): void {
  const grosses = pieces.map((piece) => piece.discountGross);
  const gross = grosses.reduce((sum, part) => sum + part, 0);
  if (gross <= 0) return;
  const baseOf = (amount: number) => extractInclusiveTax(amount, line.taxBp, 'half_up').base;
  const lineNet = Math.max(0, line.lineNet);
  const drop = baseOf(line.lineGross) - baseOf(Math.max(line.lineGross - gross, 0));
  const net = Math.min(Math.max(drop, 0), lineNet);

  const ceilings = pieces.map(({ units, discountGross }) =>
    Math.min(discountGross, units >= line.qty ? lineNet : mulDivHalfUp(lineNet, units, line.qty)),
  );
  const shares = largestRemainder(net, grosses).map((share, index) => Math.min(share, ceilings[index]!));
  let excess = net - shares.reduce((sum, share) => sum + share, 0);
  pieces.forEach((piece, index) => {
    const more = Math.min(excess, ceilings[index]! - shares[index]!);
    excess -= more;
    piece.discountNet = shares[index]! + more;
  });
}
