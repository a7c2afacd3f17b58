export const PAD_ENTRY_KEY_MIN = 40;
export const PAD_ENTRY_KEY_MAX = 56;

const MARGINS = 36 + 14 + 24;
const ROWS = 4;

/** The keys take the height that the rest of the sheet leaves. */
export function padEntryKeyHeight(ceilingH: number, coreH: number): number {
  if (ceilingH <= 0 || coreH <= 0) return PAD_ENTRY_KEY_MAX;
  const height = Math.floor((ceilingH - coreH - MARGINS) / ROWS);
  return Math.min(Math.max(height, PAD_ENTRY_KEY_MIN), PAD_ENTRY_KEY_MAX);
}
