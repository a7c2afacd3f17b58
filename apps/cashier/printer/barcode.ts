import { isEan13 } from '@meradin/domain/catalog/isEan13';
import { concat, receiptWidth } from './escpos';

const LONGEST = 24;
const DOTS_PER_COLUMN = 12;
/** Of the thinnest bar; cheap scanners miss thinner ones. */
const MODULE_DOTS = 2;
/** Each character of CODE128 is so many bars wide, and so are its start, check and stop signs together. */
const MODULES_PER_CHARACTER = 11;
const FIXED_MODULES = 35;

/** Bars with their digits below, of the printer's own drawing. Empty for what it can't draw, which callers write out. */
export function barcode1D(typed: string): Uint8Array {
  const code = typed.trim();
  const isEan = isEan13(code);
  const dots = (MODULES_PER_CHARACTER * code.length + FIXED_MODULES) * MODULE_DOTS;
  const fits = isEan || dots <= receiptWidth() * DOTS_PER_COLUMN;
  if (code === '' || code.length > LONGEST || !fits || !/^[\x20-\x7e]*$/.test(code)) return new Uint8Array(0);
  // A brace begins a command of the printer, so one that is meant stands twice.
  const data = new TextEncoder().encode(isEan ? code : `{B${code.replaceAll('{', '{{')}`);
  return concat(
    Uint8Array.of(29, 72, 2, 29, 104, 80, 29, 119, MODULE_DOTS),
    Uint8Array.of(29, 107, isEan ? 67 : 73, data.length),
    data,
  );
}
