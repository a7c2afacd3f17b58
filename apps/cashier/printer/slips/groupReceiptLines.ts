import type { ApiReceiptLine, LinePromo } from '@meradin/wire/payment/receipts';

/** What was ordered in several rounds prints once. The given lines stay as they are: a reprint groups them again. */
export function groupReceiptLines(lines: readonly ApiReceiptLine[]): ApiReceiptLine[] {
  const printed: ApiReceiptLine[] = [];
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
    const line_discount_minor = (first.line_discount_minor ?? 0) + (line.line_discount_minor ?? 0);
    printed[place] = {
      ...first,
      quantity: String(Number(first.quantity) + Number(line.quantity)),
      line_total: first.line_total + line.line_total,
      ...(line_discount_minor > 0 && { line_discount_minor }),
      promo: together([...(first.promo ?? []), ...(line.promo ?? [])]),
      serial_nos: [...(first.serial_nos ?? []), ...(line.serial_nos ?? [])],
    };
  });
  return printed;
}

/** An offer that gave one unit of each of two lines gave two. */
function together(promos: readonly LinePromo[]): LinePromo[] {
  const offers = new Map<string, LinePromo>();
  for (const promo of promos) {
    const key = JSON.stringify([promo.free, promo.name_localized]);
    const before = offers.get(key);
    offers.set(key, before ? { ...before, units: before.units + promo.units } : promo);
  }
  return [...offers.values()];
}

/** Packages stay together with their parts, and what is said below a line is about that one. */
const isAlone = (line: ApiReceiptLine, next: ApiReceiptLine | undefined): boolean =>
  Boolean(line.is_bundle_child || next?.is_bundle_child || line.rows?.length);

const keyOf = (line: ApiReceiptLine): string => {
  const { name, variant_name_localized: size, unit_price, note, allergy, played, people, modifiers } = line;
  return JSON.stringify([name, size, unit_price, note?.trim(), allergy, played, people, modifiers ?? []]);
};
