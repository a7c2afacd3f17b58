const SIGNS = ['pointerdown', 'keydown', 'wheel'] as const;

/**
 * Anything done on the page. In a browser a sheet lies outside of the screen that opened it, and many a shop works with
 * keyboard and scanner alone.
 */
export function onUserActivity(listener: () => void): () => void {
  for (const sign of SIGNS) window.addEventListener(sign, listener, { capture: true, passive: true });
  return () => {
    for (const sign of SIGNS) window.removeEventListener(sign, listener, { capture: true });
  };
}
