/** A name usually stands there before it is typed to its end. */
const PAUSE_MS = 220;
/** Nobody stands there yet, and the guest waits. */
const SOON_MS = 40;

/** How long typing may go on before the server is asked, by how many the device has found itself. */
export const searchPause = (known: number): number => (known > 0 ? PAUSE_MS : SOON_MS);
