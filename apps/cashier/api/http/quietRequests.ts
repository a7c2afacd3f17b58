/**
 * Background requests with short limits of their own: that one fails says nothing about the server.
 * (A caller's abort never counts, so a signal that is only aborted needs no mark.)
 */
const quiet = new WeakSet<AbortSignal>();

export const markQuietRequest = (signal: AbortSignal): void => {
  quiet.add(signal);
};
export const isQuietRequest = (signal: AbortSignal | undefined) => signal !== undefined && quiet.has(signal);
