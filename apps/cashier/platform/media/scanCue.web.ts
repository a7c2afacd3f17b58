export type ScanCue = 'hit' | 'warn';

/** A browser's till has a scanner that beeps itself. */
export const playScanCue = (_cue: ScanCue) => {};
