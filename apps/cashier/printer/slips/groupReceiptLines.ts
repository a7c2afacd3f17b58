import type { ReceiptLine } from '../../payment/receiptSnapshot';

/** What was ordered in several rounds prints once. The given lines stay as they are: a reprint groups them again. */
export function groupReceiptLines(lines: readonly ReceiptLine[]): ReceiptLine[] {
  const printed: ReceiptLine[] = [];
  const places = new Map<string, number>();
  lines.forEach((line, at) => {
    const key = isAlone(line, lines[at + 1]) ? undefined : keyOf(line);
    const place = key === undefined ? undefined : places.get(key);
    if (place === undefined) {
      if (key !== undefined) places.set(key, printed.length);
      printed.push(line);
      return;
    }
    const first = printed[place]!;
    printed[place] = { ...first, qty: first.qty + line.qty, lineTotal: first.lineTotal + line.lineTotal };
  });
  return printed;
}

/** Packages stay together with their parts. */
const isAlone = (line: ReceiptLine, next: ReceiptLine | undefined): boolean =>
  Boolean(line.isBundleChild || next?.isBundleChild);

const keyOf = ({ name, variant, unitPrice, note, allergy, modifiers = [] }: ReceiptLine): string =>
  JSON.stringify([name, variant, unitPrice, note?.trim(), allergy, modifiers]);
