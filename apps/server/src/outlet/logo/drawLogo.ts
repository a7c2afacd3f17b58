import type { Picture } from './readPng.ts';

/** No higher than this on paper, in dots of an eighth of a millimetre. */
const MOST_DOTS_HIGH = 160;

/** What a receipt printer draws the picture from, no wider than `widest` dots. */
export function drawLogo(picture: Picture, widest: number): Buffer {
  const scale = Math.min(1, widest / picture.width, MOST_DOTS_HIGH / picture.height);
  const width = Math.max(1, Math.floor(picture.width * scale));
  const height = Math.max(1, Math.floor(picture.height * scale));
  const dots = dither(shrink(picture, width, height), width, height);
  const rowBytes = Math.ceil(width / 8);
  const raster = Buffer.alloc(rowBytes * height);
  for (let at = 0; at < dots.length; at++) {
    const [x, y] = [at % width, Math.floor(at / width)];
    if (dots[at]) raster[y * rowBytes + (x >> 3)]! |= 0x80 >> (x & 7);
  }
  const head = [0x1d, 0x76, 0x30, 0, rowBytes & 0xff, rowBytes >> 8, height & 0xff, height >> 8];
  return Buffer.concat([Buffer.from(head), raster]);
}

/** Each dot is the mean of what lies below it, so that thin lines don't vanish. */
function shrink({ width: from, height: high, ink }: Picture, width: number, height: number): Float64Array {
  const small = new Float64Array(width * height);
  for (let y = 0; y < height; y++) {
    const [top, bottom] = [Math.floor((y * high) / height), Math.ceil(((y + 1) * high) / height)];
    for (let x = 0; x < width; x++) {
      const [left, right] = [Math.floor((x * from) / width), Math.ceil(((x + 1) * from) / width)];
      let sum = 0;
      for (let row = top; row < bottom; row++) {
        for (let column = left; column < right; column++) sum += ink[row * from + column]!;
      }
      small[y * width + x] = sum / ((bottom - top) * (right - left));
    }
  }
  return small;
}

/** Greys become patterns of dots: what a dot is too dark or too light, its neighbours make up for. */
function dither(grey: Float64Array, width: number, height: number): Uint8Array {
  const dots = new Uint8Array(grey.length);
  const pass = (x: number, y: number, error: number) => {
    if (x >= 0 && x < width && y < height) grey[y * width + x]! += error;
  };
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const at = y * width + x;
      dots[at] = grey[at]! >= 128 ? 1 : 0;
      const error = grey[at]! - (dots[at] ? 255 : 0);
      pass(x + 1, y, (error * 7) / 16);
      pass(x - 1, y + 1, (error * 3) / 16);
      pass(x, y + 1, (error * 5) / 16);
      pass(x + 1, y + 1, error / 16);
    }
  }
  return dots;
}
