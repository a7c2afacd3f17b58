/*
 * Draws the characters on a canvas that is never put into the page, then packs its pixels into
 * bits for the printer. Each call sets the size anew, which also wipes what the last one drew.
 * Only opacity decides whether a dot is black, since the ground stays transparent.
 */
import type { DrawCells } from './textCell';

const FAMILY = '"Noto Sans SC", "Noto Sans CJK SC", "Microsoft YaHei", "PingFang SC", sans-serif';
/** Below half of full black, thin strokes survive the cut to black and white. */
const INK = 112;

let canvas: HTMLCanvasElement | null = null;

export const drawCells: DrawCells = (cells, { rowBytes, height, stretch, bold }) => {
  canvas ??= document.createElement('canvas');
  const width = rowBytes * 8;
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) return null;

  const size = Math.round(height * 0.92);
  context.font = `${bold ? 700 : 500} ${size}px ${FAMILY}`;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  // At height 48 and stretch 1 this is 0.5. The widest allowed text is measured before squeezing,
  // so room for 24 dots is passed as 48.
  const squeeze = (stretch * 24) / height;
  for (const { char, x, width: room } of cells) {
    context.setTransform(squeeze, 0, 0, 1, x + room / 2, height / 2 + 1);
    context.fillText(char, 0, 0, room / squeeze);
  }

  const { data } = context.getImageData(0, 0, width, height);
  const dots = new Uint8Array(rowBytes * height);
  for (let dot = 0; dot < width * height; dot++) {
    // Dot 10 lands in byte 1, as 128 >> 2 = 32.
    if (data[dot * 4 + 3]! > INK) dots[dot >> 3]! |= 128 >> (dot & 7);
  }
  return dots;
};
