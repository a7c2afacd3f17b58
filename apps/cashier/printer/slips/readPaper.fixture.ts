import { decodeCp437 } from '../cp437';

/** Commands that slips use, with how many bytes follow the first two. */
const ARGUMENTS: Record<string, number> = {
  '27 64': 0,
  '28 46': 0,
  '27 116': 1,
  '27 69': 1,
  '29 33': 1,
  '27 97': 1,
  '27 100': 1,
  '27 112': 3,
  '29 86': 1,
};

export interface Paper {
  rows: string[];
  /** Lines drawn as pictures. */
  pictures: number;
  cuts: number;
  drawerPulses: number;
}

const fromPrinter = (row: readonly number[]) => row.map(decodeCp437).join('');
/** For slips made inside `withPreviewNoRaster`. */
export const fromPreview = (row: readonly number[]) => new TextDecoder().decode(Uint8Array.from(row));

/** What a printer makes of a slip. A command that it doesn't know fails the test. */
export function readPaper(slip: Uint8Array, decode = fromPrinter): Paper {
  const paper: Paper = { rows: [], pictures: 0, cuts: 0, drawerPulses: 0 };
  let row: number[] = [];
  for (let at = 0; at < slip.length; at++) {
    const byte = slip[at]!;
    if (byte === 10) {
      paper.rows.push(decode(row));
      row = [];
    } else if (byte === 29 && slip[at + 1] === 118) {
      const [widthLow = 0, widthHigh = 0, low = 0, high = 0] = slip.slice(at + 4, at + 8);
      at += 7 + (widthLow + 256 * widthHigh) * (low + 256 * high);
      paper.pictures++;
    } else if (byte < 32) {
      const command = `${byte} ${slip[at + 1]}`;
      const follow = ARGUMENTS[command];
      if (follow === undefined) throw new Error(`paper: unknown command ${command}`);
      if (command === '29 86') paper.cuts++;
      if (command === '27 112') paper.drawerPulses++;
      at += 1 + follow;
    } else row.push(byte);
  }
  return paper;
}
