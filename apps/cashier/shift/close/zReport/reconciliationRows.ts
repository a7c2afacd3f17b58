/*
 * Lays out the comparison of recorded and counted non-cash money as text for the slip. Each row is
 * first turned into ready texts by `cellsOf`, then set in columns or stacked, depending on the
 * paper and on the length of its figures. All pieces bring their own line breaks, so they are
 * joined without any.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import {
  frozenReconRows,
  type NoncashReconRow,
  reconSummary,
  reconTotal,
} from '@meradin/domain/shift/noncashReconciliation';
import type { Translate } from '../../../i18n/translate';
import { visualWidth } from '../../../printer/columns';
import { RECEIPT_WIDTH_80, receiptWidth, separatorLine, wrapText } from '../../../printer/escpos';

const rowOf = (words: string) => `  ${words}\n`;

interface Cells {
  name: string;
  recorded: string;
  counted: string;
  diff: string;
}

const LINE = '\n';
/**
 * Three of these stand at the right edge and the name gets the rest: a line of 48 leaves 12 for
 * it.
 */
const COLUMN = 12;
/**
 * Adds the plus that a surplus would otherwise lack: 500 gets a "+", 0 stays bare.
 */
const signed = (amount: number) => (amount > 0 ? `+${formatNumber(amount)}` : formatNumber(amount));
/**
 * Measures printed width, as some characters take more than one place. The lower bound of 0
 * matters because `repeat` throws on a negative number, and headings come here unchecked.
 */
const padLeft = (text: string) => ' '.repeat(Math.max(0, COLUMN - visualWidth(text))) + text;

/** What the till had recorded beside what the terminals and banks say. Empty when nobody was asked. */
export function reconciliationRows(
  rows: readonly NoncashReconRow[] | undefined,
  labelOf: (method: string) => string,
  t: Translate,
): string {
  const verdict = reconSummary(rows);
  // The empty string also tells the caller to leave out the separator line.
  if (!rows || !verdict) return '';
  if (verdict.kind === 'skipped') return t('closeShift.noncash.summary.skipped') + LINE;
  const isWide = receiptWidth() >= RECEIPT_WIDTH_80;
  // Decided row by row, so one very long amount stacks its own row and leaves the others in
  // columns.
  const layOut = (cells: Cells) => (isWide && fitsInColumns(cells) ? columns(cells) : stacked(cells, t));
  const total = reconTotal(frozenReconRows(rows));
  const heads: Cells = {
    name: t('closeShift.noncash.col.method'),
    recorded: t('closeShift.noncash.col.recorded'),
    counted: t('closeShift.noncash.col.counted'),
    diff: t('closeShift.noncash.col.diff'),
  };
  const lines = [
    t('closeShift.noncash.summary.title') + LINE,
    isWide ? columns(heads) : '',
    ...rows.map((row) => layOut(cellsOf(row, labelOf(row.method), t))),
    separatorLine(),
    layOut({
      name: t('closeShift.noncash.total'),
      recorded: formatNumber(total.recorded),
      counted: formatNumber(total.counted ?? 0),
      diff: signed(total.diff ?? 0),
    }),
    total.unchecked > 0 ? rowOf(t('closeShift.noncash.totalExcludesTpl', { count: total.unchecked })) : '',
    ...wrapText(
      verdict.kind === 'differ'
        ? t('closeShift.noncash.summary.differTpl', { count: verdict.count })
        : t(`closeShift.noncash.summary.${total.unchecked > 0 ? 'checkedMatch' : 'allMatch'}`),
    ).map((line) => line + LINE),
  ];
  return lines.join('');
}

function cellsOf(row: NoncashReconRow, name: string, t: Translate): Cells {
  const { recorded_minor: recorded, counted_minor: counted } = row;
  const texts = { name, recorded: formatNumber(recorded) };
  // Comes before the check for null, so an automatic row shows its words whatever was counted.
  if (row.auto)
    return { ...texts, counted: t('closeShift.noncash.auto'), diff: t('closeShift.noncash.autoMatch') };
  // Null means nobody checked, while 0 is a finding: with 150 recorded, null prints "-" and a
  // counted 0 prints a difference of -150.
  if (counted === null) return { ...texts, counted: '-', diff: t('closeShift.noncash.unchecked') };
  return { ...texts, counted: formatNumber(counted), diff: signed(counted - recorded) };
}

/**
 * Strictly less, so at least one space parts neighbouring cells: a width of 11 fits, 12 does not.
 */
const fitsInColumns = ({ recorded, counted, diff }: Cells) =>
  [recorded, counted, diff].every((cell) => visualWidth(cell) < COLUMN);

function columns({ name, recorded, counted, diff }: Cells): string {
  const room = receiptWidth() - 3 * COLUMN;
  const isLong = visualWidth(name) > room;
  // A name that is too long gets a line of its own, and the figures follow below, still under
  // their headings.
  const head = isLong ? `${name}\n${' '.repeat(room)}` : name + ' '.repeat(room - visualWidth(name));
  return `${head}${[recorded, counted, diff].map(padLeft).join('')}\n`;
}

function stacked({ name, recorded, counted, diff }: Cells, t: Translate): string {
  const all = `  ${recorded} / ${counted} / ${diff}`;
  // If the three figures are too wide together, the difference moves to the next line with its
  // label, as there are no headings above it.
  const figures =
    visualWidth(all) <= receiptWidth()
      ? all
      : `  ${recorded} / ${counted}\n  ${t('closeShift.noncash.col.diff')} ${diff}`;
  return `${name}\n${figures}\n`;
}
