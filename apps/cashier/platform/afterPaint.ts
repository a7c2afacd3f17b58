/** A page in the background paints nothing. */
const AT_THE_LATEST_MS = 500;
/** Touches and answers that came in while the picture was made go first. */
const ONE_FRAME_MS = 16;

/** Does what can wait until the screen shows all that is new. Returns the function that calls it off. */
export function afterPaint(work: () => void): () => void {
  const begin = () => {
    cancelAnimationFrame(frame);
    work();
  };
  let timer = setTimeout(begin, AT_THE_LATEST_MS);
  // It is called just before the picture is made.
  const frame = requestAnimationFrame(() => {
    clearTimeout(timer);
    // A slow device takes longer for the picture than that, and must have made it first.
    timer = setTimeout(() => {
      timer = setTimeout(work, ONE_FRAME_MS);
    });
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}
