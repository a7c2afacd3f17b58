import type { MoneyMinor } from '../../money/amounts.ts';
import type { BillLine } from './readBill.ts';
import type { PromoUnit } from './types.ts';

/** What promotions have taken of each line so far, by line id. */
export type Taken = Map<string, { units: number; gross: MoneyMinor; net: MoneyMinor }>;

export function addTaken(taken: Taken, pieces: readonly PromoUnit[]): void {
  for (const piece of pieces) {
    const before = taken.get(piece.lineId) ?? { units: 0, gross: 0, net: 0 };
    taken.set(piece.lineId, {
      units: before.units + piece.units,
      gross: before.gross + piece.discountGross,
      net: before.net + piece.discountNet,
    });
  }
}

export function firstById(lines: readonly BillLine[]): Map<string, BillLine> {
  const byId = new Map<string, BillLine>();
  for (const line of lines) if (!byId.has(line.id)) byId.set(line.id, line);
  return byId;
}

/** What a promotion on units finds: only the units that none before it has taken. */
export function itemView(lines: readonly BillLine[], taken: Taken): BillLine[] {
  return billView(lines, taken).flatMap((line) => {
    const off = taken.get(line.id);
    if (!off) return line;
    const qty = line.qty - off.units;
    return qty > 0 ? { ...line, qty } : [];
  });
}

/** What a promotion on the bill finds: every line, less the money already taken off it. */
export function billView(lines: readonly BillLine[], taken: Taken): BillLine[] {
  return lines.map((line) => {
    const off = taken.get(line.id);
    return off ? { ...line, lineGross: line.lineGross - off.gross, lineNet: line.lineNet - off.net } : line;
  });
}

/** Cuts the pieces to what their lines still cost. */
export function clampTo(pieces: readonly PromoUnit[], lines: readonly BillLine[]): PromoUnit[] {
  const left = new Map(
    [...firstById(lines)].map(([id, line]) => [id, { gross: line.lineGross, net: line.lineNet }]),
  );
  return pieces.map((piece) => {
    const room = left.get(piece.lineId);
    if (!room) return piece;
    const discountGross = Math.max(0, Math.min(piece.discountGross, room.gross));
    const discountNet = Math.max(0, Math.min(piece.discountNet, room.net));
    room.gross -= discountGross;
    room.net -= discountNet;
    return { ...piece, discountGross, discountNet };
  });
}
