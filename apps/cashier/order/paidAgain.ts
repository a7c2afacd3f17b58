import type { CartLine } from './cartLine';

/** The line costs again what it did: no session pays for it any more. */
export function paidAgain(line: CartLine): CartLine {
  const { paketUse, ...rest } = line;
  const basePrice = paketUse?.shown?.normalPrice ?? line.basePrice ?? 0;
  return { ...rest, basePrice, price: basePrice + (line.optionsPerUnit ?? 0) };
}

/** What sessions had paid for is paid by them again: they were taken off by mistake. */
export const coveredAgain = (
  lines: readonly CartLine[],
  before: readonly CartLine[],
): readonly CartLine[] => {
  const covered = new Map(before.flatMap((line) => (line.paketUse ? [[line.id, line] as const] : [])));
  return lines.map((line) => (line.paketUse ? line : (covered.get(line.id) ?? line)));
};
