import { decodeCp437 } from './cp437';

/** A picture that a printer draws: eight dots a byte, the leftmost in the highest bit. */
export interface SlipPicture {
  rowBytes: number;
  height: number;
  dots: Uint8Array;
}

export interface SlipLine {
  /** Of a marker, such as "[QR: 123]" or "[CUT]". */
  text: string;
  align: 'left' | 'center' | 'right';
  bold?: boolean;
  double?: boolean;
  /** Twice as high only. */
  tall?: boolean;
  /** Stands for something that isn't text. */
  marker?: boolean;
  picture?: SlipPicture;
}

const ALIGNMENTS = ['left', 'center', 'right'] as const;
const LINE_FEED = 10;
const ESC = 27;
const FS = 28;
const GS = 29;

/** Reads a slip as a printer does, command by command, and gives its lines. */
export function decodeEscpos(bytes: Uint8Array): SlipLine[] {
  const lines: SlipLine[] = [];
  let at = 0;
  let typed: number[] = [];
  let style: Omit<SlipLine, 'text'> = { align: 'left' };
  // A slip made for the screen chooses no table: its text is UTF-8.
  let hasTable = false;
  let qrData = '';

  const next = () => bytes[at++] ?? 0;
  const next16 = () => next() + 256 * next();
  const take = (count: number) => {
    const part = bytes.subarray(at, at + count);
    at += part.length;
    return part;
  };
  const cp437 = (codes: Iterable<number>) => Array.from(codes, decodeCp437).join('');
  const endLine = () => {
    const text = hasTable ? cp437(typed) : new TextDecoder().decode(Uint8Array.from(typed));
    lines.push({ text, ...style });
    typed = [];
  };
  const mark = (text: string, picture?: SlipPicture) => {
    if (typed.length > 0) endLine();
    lines.push({ text, align: style.align, marker: true, ...(picture && { picture }) });
  };

  const afterEsc: Record<string, () => void> = {
    '@': () => {
      style = { align: 'left' };
      hasTable = false;
    },
    t: () => {
      next();
      hasTable = true;
    },
    E: () => {
      style = { ...style, bold: next() === 1 };
    },
    a: () => {
      style = { ...style, align: ALIGNMENTS[next()] ?? 'left' };
    },
    d: () => {
      const count = next();
      // The first feed ends the line that is being written.
      for (let line = 0; line < count; line++) endLine();
    },
    p: () => {
      take(3);
      mark('[DRAWER]');
    },
  };
  const afterGs: Record<string, () => void> = {
    '!': () => {
      const size = next();
      style = { ...style, double: size > 1, tall: size === 1 || undefined };
    },
    V: () => {
      next();
      mark('[CUT]');
    },
    // How bars are drawn: digits below them, height, width.
    H: next,
    h: next,
    w: next,
    k: () => {
      next();
      const data = cp437(take(next()));
      mark(`[BARCODE: ${data.replace(/^\{B/, '').replaceAll('{{', '{')}]`);
    },
    v: () => {
      take(2);
      const [rowBytes, height] = [next16(), next16()];
      mark('[IMG]', { rowBytes, height, dots: take(rowBytes * height) });
    },
    '(': () => {
      next();
      const [, job, ...rest] = take(next16());
      if (job === 80) qrData = cp437(rest.slice(1));
      if (job === 81) mark(`[QR: ${qrData}]`);
    },
  };

  while (at < bytes.length) {
    const code = next();
    if (code === LINE_FEED) endLine();
    else if (code === ESC) afterEsc[String.fromCharCode(next())]?.();
    else if (code === GS) afterGs[String.fromCharCode(next())]?.();
    else if (code === FS) next();
    else typed.push(code);
  }
  if (typed.length > 0) endLine();
  return lines;
}

/** The text of a slip, without the empty lines around it. */
export function linesFromBytes(bytes: Uint8Array): SlipLine[] {
  const lines = decodeEscpos(bytes).filter((line) => !line.marker);
  const written = lines.map((line) => line.text.trim() !== '');
  return written.includes(true) ? lines.slice(written.indexOf(true), written.lastIndexOf(true) + 1) : [];
}
