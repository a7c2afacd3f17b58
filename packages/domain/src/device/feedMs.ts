/** A printer that answers does so only after what it took. */
const FEED_MS = 10_000;
/** Twenty-four short labels take longer than one long slip: each is fed up to the blade. */
const CUT_MS = 1000;

/** Whether GS V stands there, whole or leaving a bridge. Pictures hardly ever have all three bytes. */
const isCut = (slip: Uint8Array, at: number) => slip[at] === 29 && slip[at + 1] === 86 && slip[at + 2]! <= 1;

/** For how long a printer that has answered before may be silent after this slip, until it counts as gone. */
export const feedMs = (slip: Uint8Array): number =>
  FEED_MS + CUT_MS * slip.reduce((cuts, _, at) => cuts + (isCut(slip, at) ? 1 : 0), 0);
