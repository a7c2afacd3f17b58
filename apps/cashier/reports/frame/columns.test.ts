/*
 * Pins down how columns become file lines, cell texts and widths, using till drawers as rows.
 */
import { expect, test } from 'vitest';
import { type Column, cellText, fitColumns, tableFile } from './columns';

/**
 * `sales` is a string where the amount is masked; a missing `counted` means that nobody has
 * counted.
 */
interface Drawer {
  at: string;
  offset?: number;
  sales: number | string;
  counted?: number;
  hours: number;
}

const opened: Column<Drawer> = {
  label: 'opened',
  kind: 'time',
  of: ({ at }) => at,
  offsetOf: (row) => row.offset,
};
const counted: Column<Drawer> = {
  label: 'counted',
  kind: 'money',
  of: (row) => row.counted,
  hasTotal: true,
  tellsZero: true,
};
const columns: readonly Column<Drawer>[] = [
  opened,
  { label: 'sales', kind: 'money', of: ({ sales }) => sales, hasTotal: true },
  counted,
  { label: 'hours', kind: 'quantity', of: ({ hours }) => hours, hasTotal: true },
];
/**
 * `t` hands back the key, so a total line starts with 'reports.total'. 420 minutes is UTC+7, used
 * by rows without an offset.
 */
const context = { t: (key: string) => key, lang: 'ID', offsetMin: 420 } as const;
const linesOf = (...rows: Drawer[]) => tableFile(rows, columns, context).split('\r\n').slice(1);

// 16:30 UTC is 23:30 at 420 minutes but 00:30 of the next day at 480. 1.1 + 2.2 is slightly above
// 3.3 in floating point, so the total also proves the rounding.
test('a file adds up what may be known, with the comma of its rows', () => {
  const at = '2026-12-01T16:30:00Z';
  expect(
    linesOf({ at, sales: 10_000, counted: 0, hours: 1.1 }, { at, offset: 480, sales: 5_000, hours: 2.2 }),
  ).toEqual([
    '2026-12-01 23:30,10000,0,"1,1"',
    '2026-12-02 00:30,5000,,"2,2"',
    'reports.total,15000,0,"3,3"',
  ]);
  // The sum would tell what is kept from whoever counts blind; and nobody has counted anything.
  expect(linesOf({ at, sales: 10_000, hours: 1 }, { at, sales: '***', hours: 1 }).at(-1)).toBe(
    'reports.total,***,,2',
  );
});

test('an empty drawer is told from one that nobody has counted', () => {
  const drawer = { at: '', sales: 0, hours: 0 };
  expect(
    [0, undefined].map((amount) => cellText(counted, { ...drawer, counted: amount as number }, context)),
  ).toEqual(['0', '–']);
});

// The text needs 4 × 14.5 = 58 and the heading 4 × 13 = 52, so the width is 58 plus the gap of 20.
// Being first and last, the column stays despite a room of 0.
test('a column has room for what stands in it, in Chinese, too', () => {
  const stage: Column<string> = { label: '厨房进度', kind: 'text', of: (row) => row };
  const [column] = fitColumns([stage], ['未到厨房'], 0, { ...context, lang: '中' });
  // Four characters, each as wide as it is high.
  expect(column!.width).toBeGreaterThanOrEqual(4 * 14.5);
});
