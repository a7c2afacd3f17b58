import { comparableTable } from '@meradin/domain/text/comparableTable';
import type { FloorTable } from '@meradin/wire/tables/tables';

/** The code that comes next in the longest row of the outlet: "M-07" after "M-06". Empty where none is numbered. */
export function suggestCode(tables: readonly Pick<FloorTable, 'code'>[]): string {
  const rows = new Map<string, { count: number; last: number; width: number }>();
  for (const { code } of tables) {
    const [, prefix = '', digits] = /^(.*?)(\d+)$/.exec(code.trim()) ?? [];
    if (!digits) continue;
    const { count, last, width } = rows.get(prefix) ?? { count: 0, last: 0, width: 1 };
    rows.set(prefix, {
      count: count + 1,
      last: Math.max(last, Number(digits)),
      width: Math.max(width, digits.length),
    });
  }
  // The sort keeps the first of equally long rows in front.
  const [longest] = [...rows].sort(([, a], [, b]) => b.count - a.count);
  if (!longest) return '';
  const [prefix, { last, width }] = longest;
  const taken = new Set(tables.map(({ code }) => comparableTable(code)));
  for (let next = last + 1; ; next++) {
    const code = prefix + String(next).padStart(width, '0');
    if (!taken.has(comparableTable(code))) return code;
  }
}
