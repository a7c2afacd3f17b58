import { requireOptionalNativeModule } from 'expo';
import type { DrawCells } from './textCell';

interface NativeDrawing {
  /** `places` holds for each character where it begins and how many dots it has. */
  drawCells: (
    chars: string[],
    places: number[],
    rowBytes: number,
    height: number,
    stretch: number,
    bold: boolean,
  ) => Uint8Array;
}

const native = requireOptionalNativeModule<NativeDrawing>('MeradinPrinterLinks');

export const drawCells: DrawCells = (cells, { rowBytes, height, stretch, bold }) =>
  native?.drawCells(
    cells.map(({ char }) => char),
    cells.flatMap(({ x, width }) => [x, width]),
    rowBytes,
    height,
    stretch,
    bold,
  ) ?? null;
