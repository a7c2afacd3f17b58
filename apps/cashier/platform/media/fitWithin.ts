export interface ImageSize {
  width: number;
  height: number;
}

/** What an image scales to; null when it is small enough, or of no size. */
export function fitWithin(width: number, height: number, limit = 1024): ImageSize | null {
  const longest = Math.max(width, height);
  if (Math.min(width, height) <= 0 || longest <= limit) return null;
  const scaled = (side: number) => Math.max(1, Math.round((side * limit) / longest));
  return { width: scaled(width), height: scaled(height) };
}
