import { formatIDR } from '@meradin/domain/money/formatIDR';
import { visualSlice, visualWidth } from './columns';
import { encodeCp437, isInCp437 } from './cp437';
import { rasterTextLine } from './rasterTextLine';

/** Columns of 58 mm paper. */
export const RECEIPT_WIDTH = 32;
/** Columns of 80 mm paper. */
export const RECEIPT_WIDTH_80 = 48;
/** Columns of the 80 mm printers with a wider font. */
export const RECEIPT_WIDTH_80_42 = 42;

const PLAIN = { align: 'left' as 'left' | 'center', bold: false, doubleSize: false, nameBoost: false };

let width = RECEIPT_WIDTH;
let style = { ...PLAIN };
let preview = false;

export const receiptWidth = (): number => width;

export function setReceiptWidth(columns: number): void {
  width = columns;
}

/** Builds a slip for other paper than the receipt printer's. The slip must be built without waiting for anything. */
export function withReceiptWidth<T>(columns: number, build: () => T): T {
  const before = width;
  width = columns;
  try {
    return build();
  } finally {
    width = before;
  }
}

/** Builds a slip for the screen: its text stays text in every script. */
export function withPreviewNoRaster<T>(build: () => T): T {
  const before = preview;
  preview = true;
  try {
    return build();
  } finally {
    preview = before;
  }
}

export function concat(...parts: readonly Uint8Array[]): Uint8Array {
  const whole = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}

/**
 * Resets the printer and the style. Many cheap printers start in a Chinese mode that reads two bytes as one
 * character, so that mode is left (FS .) before CP437 is chosen (ESC t 0). The screen reads UTF-8 instead.
 */
export function init(): Uint8Array {
  style = { ...PLAIN };
  return preview ? Uint8Array.of(27, 64) : Uint8Array.of(27, 64, 28, 46, 27, 116, 0);
}

export function bold(on: boolean): Uint8Array {
  style.bold = on;
  return Uint8Array.of(27, 69, on ? 1 : 0);
}

/** Twice as wide and high: half as many columns fit on a line. */
export function doubleSize(on: boolean): Uint8Array {
  style.doubleSize = on;
  return Uint8Array.of(29, 33, on ? 17 : 0);
}

/** Twice as high and no wider: read from a distance, and as many columns fit. Pictures follow `cjkNameBoost`. */
export const tallText = (on: boolean): Uint8Array => Uint8Array.of(29, 33, on ? 1 : 0);

export function alignLeft(): Uint8Array {
  style.align = 'left';
  return Uint8Array.of(27, 97, 0);
}

export function alignCenter(): Uint8Array {
  style.align = 'center';
  return Uint8Array.of(27, 97, 1);
}

/** Draws names in scripts that the printer lacks twice as high. */
export function cjkNameBoost(on: boolean): Uint8Array {
  style.nameBoost = on;
  return new Uint8Array(0);
}

/** Ends the current line and feeds on to the n-th. */
export const lineFeed = (lines = 1): Uint8Array => Uint8Array.of(27, 100, lines);

/**
 * A partial cut leaves a bridge, so that a strip of labels stays together. The blade sits four lines above the head:
 * slips have fed three of them before, labels two.
 */
export const cutPaper = (partial = false): Uint8Array =>
  Uint8Array.of(...lineFeed(partial ? 2 : 1), 29, 86, partial ? 1 : 0);

/** The pulse for a drawer at pin 2 or 5 of the printer's plug: 50 ms on, 500 ms off. */
export const cashDrawerKick = (pin: 2 | 5): Uint8Array => Uint8Array.of(27, 112, pin === 5 ? 1 : 0, 25, 250);

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must not reach a printer.
const CONTROLS = /[\x00-\x09\x0b-\x1f\x7f]/;
// biome-ignore lint/suspicious/noControlCharactersInRegex: as above.
const DROPPED = /[\x00-\x09\x0b-\x1f\x7f]/g;

/** A guest's note holds whatever was typed: its control characters could open the drawer. */
function printableText(typed: string): string {
  if (!CONTROLS.test(typed)) return typed;
  return typed
    .replace(/\r\n/g, '\n')
    .replace(/[\t\r]/g, ' ')
    .replace(DROPPED, '');
}

/** Text in the current style. End every text with a line break: only whole lines can be drawn in other scripts. */
export function text(typed: string): Uint8Array {
  const clean = printableText(typed);
  if (preview) return new TextEncoder().encode(clean);
  if (isInCp437(clean)) return encodeCp437(clean);
  const lines = clean.split('\n');
  const rest = lines.pop()!;
  return concat(...lines.map(lineBytes), encodeCp437(rest));
}

function lineBytes(line: string): Uint8Array {
  const { align, bold, doubleSize, nameBoost: scale2 } = style;
  const picture = isInCp437(line)
    ? null
    : rasterTextLine(line, { widthCols: width, align, bold, doubleSize, scale2 });
  return picture ?? encodeCp437(`${line}\n`);
}

export const separatorLine = (): string => `${'-'.repeat(width)}\n`;

/** Ends with a line break. */
export const centerLine = (typed: string): string =>
  `${' '.repeat(Math.max(0, Math.floor((width - visualWidth(typed)) / 2)))}${typed}\n`;

export const oneLine = (typed: string): string => printableText(typed).replace(/\s+/g, ' ').trim();

/** "Rp 12.500" */
export const formatRp = (amount: number): string => formatIDR(amount);

/** The closing line of summary slips. */
export const poweredByFooter = (columns: number): Uint8Array =>
  withReceiptWidth(columns, () => concat(alignLeft(), text(centerLine('- Meradin -'))));

export function wrapText(typed: string, columns = width): string[] {
  const lines: string[] = [];
  for (const paragraph of printableText(typed).split('\n')) {
    let line = '';
    for (const word of paragraph.split(/\s+/)) {
      if (!word) continue;
      const longer = line ? `${line} ${word}` : word;
      if (visualWidth(longer) <= columns) {
        line = longer;
        continue;
      }
      if (line) lines.push(line);
      line = word;
      while (visualWidth(line) > columns) {
        // Paper narrower than one wide character would never take it.
        const piece = visualSlice(line, columns) || [...line][0]!;
        lines.push(piece);
        line = line.slice(piece.length);
      }
    }
    lines.push(line);
  }
  return lines;
}

/** Wraps to a few lines; the last one ends in "…" when something is missing. */
export function wrapCapped(typed: string, columns = width, maxLines = 3): string[] {
  const dense = printableText(typed.replace(/[ \t]*[\r\n][ \t\r\n]*/g, '\n')).trim();
  const lines = wrapText(dense, columns);
  if (lines.length <= maxLines) return lines;
  const kept = lines.slice(0, maxLines);
  kept[maxLines - 1] = `${visualSlice(kept[maxLines - 1]!, Math.max(0, columns - 1))}…`;
  return kept;
}

/** A label at the left and its value at the right, on a line of its own where both don't fit. */
export function rowLine(label: string, value: string, columns = width): string {
  const left = truncate(oneLine(label), columns);
  const right = truncate(oneLine(value), columns);
  const gap = columns - visualWidth(left) - visualWidth(right);
  if (gap >= 1) return `${left}${' '.repeat(gap)}${right}\n`;
  return `${left && `${left}\n`}${' '.repeat(columns - visualWidth(right))}${right}\n`;
}

/** To fit on one line; the last character says that something is missing. */
export const truncate = (line: string, columns: number): string =>
  visualWidth(line) <= columns ? line : `${visualSlice(line, columns - 1)}…`;

/** A QR code of the printer's own drawing; `size` is the dots of one square. */
export function qrCode(data: string, size = 6): Uint8Array {
  const bytes = encodeCp437(data);
  const stored = bytes.length + 3;
  const dots = Math.min(16, Math.max(1, Math.round(size)));
  return concat(
    Uint8Array.of(29, 40, 107, 4, 0, 49, 65, 50, 0),
    Uint8Array.of(29, 40, 107, 3, 0, 49, 67, dots),
    Uint8Array.of(29, 40, 107, 3, 0, 49, 69, 49),
    Uint8Array.of(29, 40, 107, stored & 255, stored >> 8, 49, 80, 48),
    bytes,
    Uint8Array.of(29, 40, 107, 3, 0, 49, 81, 48),
  );
}
