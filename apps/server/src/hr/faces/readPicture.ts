import jpeg from 'jpeg-js';

export interface Picture {
  width: number;
  height: number;
  /** Three bytes for each point. */
  data: Uint8Array;
}

/** Nothing that a till sends is larger, and whatever is would take all of the memory. */
const MOST_MEGAPIXELS = 4;

/** Null for what is no JPEG, or only the beginning of one. */
export function readPicture(bytes: Uint8Array): Picture | null {
  try {
    return jpeg.decode(bytes, {
      useTArray: true,
      formatAsRGBA: false,
      tolerantDecoding: false,
      maxResolutionInMP: MOST_MEGAPIXELS,
      maxMemoryUsageInMB: 128,
    });
  } catch {
    return null;
  }
}

export interface Light {
  /** From 0 to 255. */
  mean: number;
  /** How far the points differ: nothing but one colour has none. */
  spread: number;
}

/** Looked at here and there. */
export function lightOf({ width, height, data }: Picture): Light {
  let [count, sum, squares] = [0, 0, 0];
  for (let y = 0; y < height; y += 8) {
    for (let x = 0; x < width; x += 8) {
      const at = 3 * (y * width + x);
      const [red, green, blue] = data.subarray(at, at + 3);
      const light = 0.3 * red! + 0.59 * green! + 0.11 * blue!;
      count += 1;
      sum += light;
      squares += light ** 2;
    }
  }
  const mean = sum / Math.max(1, count);
  return { mean, spread: Math.sqrt(Math.max(0, squares / Math.max(1, count) - mean ** 2)) };
}
