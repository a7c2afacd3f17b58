import type { TitipanLine } from '@meradin/wire/titipan/titipanRow';

/** Each piece of work is a line of its own, since somebody does it. People read forty shirts as one. */
export function alikeTogether(lines: readonly TitipanLine[]): TitipanLine[] {
  const found = new Map<string, TitipanLine>();
  for (const line of lines) {
    const { item_id, variant_id, name, options, note, unit_price_minor: price } = line;
    const isCounted = line.measured_grams === null && item_id !== '';
    const key = isCounted ? JSON.stringify([item_id, variant_id, name, options, note, price]) : line.id;
    const before = found.get(key);
    found.set(key, before ? together(before, line) : line);
  }
  return [...found.values()].map(withNumbers);
}

/** Which phone is kept for the customer is read wherever the phone is: on nota, board and receipt. */
function withNumbers(line: TitipanLine): TitipanLine {
  const { serial_nos = [], note } = line;
  if (serial_nos.length === 0) return line;
  return { ...line, note: [...serial_nos.map((serial) => `SN ${serial}`), note].filter(Boolean).join(', ') };
}

const amountOf = ({ price_minor, line_subtotal }: TitipanLine) => price_minor ?? line_subtotal;

const together = (one: TitipanLine, other: TitipanLine): TitipanLine => ({
  ...one,
  quantity: String(Number(one.quantity) + Number(other.quantity)),
  price_minor: amountOf(one) + amountOf(other),
  line_subtotal: one.line_subtotal + other.line_subtotal,
  serial_nos: [one, other].flatMap(({ serial_nos = [] }) => serial_nos),
});
