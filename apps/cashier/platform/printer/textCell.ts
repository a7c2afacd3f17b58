/** One character, or several that only make sense together, and the dots across that it has for itself. */
export interface TextCell {
  char: string;
  x: number;
  width: number;
}

export interface CellPaper {
  rowBytes: number;
  height: number;
  /** 2 where the characters are twice as wide as usual. */
  stretch: 1 | 2;
  bold: boolean;
}

/**
 * Draws characters in black and white, eight dots a byte, the leftmost in the highest bit.
 * Null: this device can't, and the printer shows question marks.
 */
export type DrawCells = (cells: readonly TextCell[], paper: CellPaper) => Uint8Array | null;
