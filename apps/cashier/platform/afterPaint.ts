/** Longer than a frame takes. */
const FRAME_MS = 32;

/** Does what can wait until a new screen is to be seen. Returns the function that calls it off. */
export function afterPaint(work: () => void): () => void {
  const timer = setTimeout(work, FRAME_MS);
  return () => clearTimeout(timer);
}
