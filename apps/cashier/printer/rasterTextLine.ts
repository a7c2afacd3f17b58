import type { TextCell } from '../platform/printer/textCell';
import { drawCells } from '../platform/printer/textCells';
import { visualWidth } from './columns';

export interface RasterLineStyle {
  widthCols: number;
  align: 'left' | 'center';
  bold: boolean;
  doubleSize: boolean;
  scale2: boolean;
}

export const COLUMN_DOTS = 12;
const LINE_DOTS = 24;
/** Between this line and the next: characters fill theirs from top to bottom. */
const GAP_DOTS = 4;

const RTL = '\\u0590-\\u08ff\\ufb1d-\\ufdff\\ufe70-\\ufefc';
/**
 * What is drawn in one go: a character with its accents, a picture made of several, or words that run from right to
 * left, whose letters join.
 */
const PIECES = new RegExp(
  `[${RTL}]+(?: +[${RTL}]+)*|[^](?:[\\u0300-\\u036f\\ufe0f\\u{1f3fb}-\\u{1f3ff}]|\\u200d[^])*`,
  'gu',
);

/** A line of text as a picture, or null where this device can't draw one. The printer centres it, as it does text. */
export function rasterTextLine(typed: string, style: RasterLineStyle): Uint8Array | null {
  const line = style.align === 'center' ? typed.trim() : typed;
  const columns = visualWidth(line);
  const tall = style.doubleSize || style.scale2;
  // A name that fills the line still gets taller, but never runs off the paper.
  const wide = tall && columns * 2 <= style.widthCols;
  const columnDots = wide ? COLUMN_DOTS * 2 : COLUMN_DOTS;

  let x = 0;
  const cells: TextCell[] = [];
  for (const char of line.match(PIECES) ?? []) {
    const width = visualWidth(char) * columnDots;
    if (width > 0 && char !== ' ') cells.push({ char, x, width });
    x += width;
  }

  // What is blank on the right would only cost time: a slow link takes seconds for a slip.
  const rowBytes = Math.max(1, Math.ceil(x / 8));
  const height = tall ? LINE_DOTS * 2 : LINE_DOTS;
  const dots = drawCells(cells, { rowBytes, height, stretch: wide ? 2 : 1, bold: style.bold });
  if (!dots) return null;
  const rows = height + GAP_DOTS;
  const image = new Uint8Array(8 + rows * rowBytes);
  image.set([29, 118, 48, 0, rowBytes & 255, rowBytes >> 8, rows & 255, rows >> 8]);
  image.set(dots, 8);
  return image;
}
