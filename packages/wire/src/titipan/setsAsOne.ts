/*
 * Folds the unpriced parts of a set into the set's own line: their names join its options, their
 * serial numbers follow its own, and the rest keeps its order.
 */
import type { TitipanLine } from './titipanRow.ts';

interface Standing {
  line: TitipanLine;
  id: string | undefined;
  /** Of what a set contains. */
  setId: string | null | undefined;
}

/** What a set contains stands below it: it was left as one thing, and goes as one. */
export function setsAsOne(lines: readonly Standing[]): TitipanLine[] {
  const ids = new Set(lines.map(({ id }) => id));
  // A part with a price, or whose set isn't among these lines, stays a line of its own, so that no
  // amount is lost.
  const isPart = ({ line, setId }: Standing) => Boolean(setId) && ids.has(setId!) && line.price_minor === 0;
  return lines
    .filter((each) => !isPart(each))
    .map(({ line, id }) => {
      // A line without an id gathers nothing, as isPart already turns down a missing setId.
      const parts = lines.filter((each) => each.setId === id && isPart(each));
      if (parts.length === 0) return line;
      const serials = [line, ...parts.map((part) => part.line)].flatMap(({ serial_nos = [] }) => serial_nos);
      return {
        ...line,
        options: [...(line.options ?? []), ...parts.map((part) => partName(part.line))],
        ...(serials.length > 0 && { serial_nos: serials }),
      };
    });
}

const partName = ({ name, quantity }: TitipanLine): Record<string, string> => {
  const names = typeof name === 'string' ? { 'id-ID': name } : name;
  // Compared as a number because the quantity is decimal text: "1.000" is one as well, while "2"
  // puts "2x " before the name in each locale.
  if (Number(quantity) === 1) return names;
  return Object.fromEntries(Object.entries(names).map(([locale, text]) => [locale, `${quantity}x ${text}`]));
};
