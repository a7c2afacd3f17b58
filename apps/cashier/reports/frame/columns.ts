import { type CsvCell, csvDecimal, toCsv } from '@meradin/domain/text/csv';
import { type AppLang, langToLocale } from '../../i18n/lang';
import type { Translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtCount } from '../../kit/format/count';
import { outletDayTime } from '../../kit/format/days';
import { fmtColumn } from '../../kit/format/money';
import { formatPercent1 } from '../../kit/format/percent';

export type CellValue = string | number | null | undefined;

/** One figure of each row, on the screen and in the file. */
export type Column<Row> = Figure<Row> & (Timed<Row> | Untimed);

/** An ISO time. Rows may come from several outlets, each with its own clock. */
interface Timed<Row> {
  kind: 'time';
  offsetOf: (row: Row) => number | undefined;
}

interface Untimed {
  /** Money is whole rupiah, a day is a business day. */
  kind: 'text' | 'day' | 'money' | 'count' | 'quantity' | 'percent';
}

interface Figure<Row> {
  /** The key of its heading. */
  label: string;
  of: (row: Row) => CellValue;
  /** What the screen says for a figure that needs its unit. */
  textOf?: (row: Row) => string | undefined;
  /** Without it a column always has its place; of the others, those with the highest number leave first. */
  yields?: number;
  /** Too much for any screen. */
  onlyInFile?: true;
  /** How much a cell is to be noticed, from 0 to 1. */
  heat?: (row: Row) => number;
  /** Its sum says something, and stands at the end of the file. */
  hasTotal?: true;
  /** What it comes to where rows share something, such as work that two people did together. */
  total?: number | undefined;
  /** Nothing was counted, or counted as nothing: those are two things here. */
  tellsZero?: true;
  /** Somebody has to look into it. */
  isAmiss?: (row: Row) => boolean;
}

export interface CellContext {
  t: Translate;
  lang: AppLang;
  /** Of the outlet, whose clock all times go by. */
  offsetMin: number;
}

export const NOTHING = '–';

/** As people read it; what is nothing is a dash, so that the rest stands out. */
export function cellText<Row>(column: Column<Row>, row: Row, context: CellContext): string {
  const { kind, of, tellsZero } = column;
  const { lang } = context;
  const value = of(row);
  if (value === null || value === undefined || value === '') return NOTHING;
  if (value === 0 && !tellsZero) return NOTHING;
  const text = column.textOf?.(row);
  if (text) return text;
  const locale = langToLocale(lang);
  if (kind === 'day') return dayLabel(String(value), locale);
  if (kind === 'time') return outletDayTime(value, clockOf(column, row, context), locale);
  if (typeof value === 'string') return value;
  if (kind === 'money') return fmtColumn(value);
  if (kind === 'percent') return formatPercent1(value, lang);
  return fmtCount(value);
}

const clockOf = <Row>(column: Column<Row>, row: Row, { offsetMin }: CellContext): number =>
  (column.kind === 'time' ? column.offsetOf(row) : undefined) ?? offsetMin;

/** As spreadsheets read it. */
function fileCell<Row>(column: Column<Row>, row: Row, context: CellContext): CsvCell {
  const { kind, of } = column;
  const value = of(row);
  if (kind === 'time' && value) {
    const wall = new Date(new Date(value).getTime() + clockOf(column, row, context) * 60_000).toISOString();
    return `${wall.slice(0, 10)} ${wall.slice(11, 16)}`;
  }
  return typeof value === 'number' ? figure(kind, value, context) : value;
}

const figure = (kind: Column<never>['kind'], value: number, { lang }: CellContext): CsvCell =>
  kind === 'quantity' || kind === 'percent'
    ? csvDecimal(Math.round(value * 1_000) / 1_000, langToLocale(lang))
    : value;

/** What is kept from somebody in one row can't be read off the sum either; where nobody knows anything there is none. */
function totalOf<Row>({ kind, of, total }: Column<Row>, rows: readonly Row[], context: CellContext): CsvCell {
  if (total !== undefined) return figure(kind, total, context);
  const values = rows.map(of).filter((value) => value !== null && value !== undefined && value !== '');
  const masked = values.find((value) => typeof value === 'string');
  if (masked !== undefined) return masked;
  return values.length === 0 ? '' : figure(kind, sumOf(values as number[]), context);
}

const sumOf = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0);

/** The table as a file, with all that a narrow screen leaves out. */
export function tableFile<Row>(
  rows: readonly Row[],
  columns: readonly Column<Row>[],
  context: CellContext,
): string {
  const { t } = context;
  const lines = rows.map((row) => columns.map((column) => fileCell(column, row, context)));
  if (rows.length > 1 && columns.some(({ hasTotal }) => hasTotal)) {
    lines.push(
      columns.map((column, at) =>
        column.hasTotal ? totalOf(column, rows, context) : at === 0 ? t('reports.total') : '',
      ),
    );
  }
  return toCsv(
    columns.map(({ label }) => t(label)),
    lines,
  );
}

export type FittedColumn<Row> = Column<Row> & { width: number };

const FIGURE = 8.6;
const LETTER = 8;
const HEADING_LETTER = 7;
/** Chinese characters are as wide as they are high. */
const CHARACTER = 14.5;
const HEADING_CHARACTER = 13;
const GAP = 20;
/** Longer names are cut, or a single one would push all figures off the table. */
const WIDEST_TEXT = 190;

const widthOf = (text: string, letter: number, character: number): number => {
  const characters = text.match(/[\u2E80-\uFFEF]/g)?.length ?? 0;
  return (text.length - characters) * letter + characters * character;
};

const isFigure = ({ kind }: Pick<Column<never>, 'kind'>) => kind !== 'text' && kind !== 'day';

/**
 * Those that have room beside each other, each as wide as its longest text. The first and the last always stay: what it
 * is about, and what it comes to.
 */
export function fitColumns<Row>(
  all: readonly Column<Row>[],
  rows: readonly Row[],
  room: number,
  context: CellContext,
): FittedColumn<Row>[] {
  const shown = all.filter(({ onlyInFile }) => !onlyInFile);
  const fitted = shown.map((column) => {
    const heading = widthOf(context.t(column.label), HEADING_LETTER, HEADING_CHARACTER);
    const letter = isFigure(column) ? FIGURE : LETTER;
    const longest = rows.reduce(
      (most, row) => Math.max(most, widthOf(cellText(column, row, context), letter, CHARACTER)),
      letter,
    );
    const widest = isFigure(column) ? Number.POSITIVE_INFINITY : WIDEST_TEXT;
    return { ...column, width: Math.ceil(Math.min(widest, Math.max(heading, longest)) + GAP) };
  });
  const stays = new Set([fitted[0], fitted.at(-1)]);
  const byRank = [...fitted].sort((a, b) => (a.yields ?? 0) - (b.yields ?? 0));
  let left = room - [...stays].reduce((sum, column) => sum + (column?.width ?? 0), 0);
  for (const column of byRank) {
    if (stays.has(column)) continue;
    left -= column.width;
    // What yields later must not be missing while something less important stands there.
    if (left < 0) break;
    stays.add(column);
  }
  return fitted.filter((column) => stays.has(column));
}
