export interface TurnaroundOption {
  name: string;
  minutes?: number | null;
}

/** An express option shortens its line: the fastest chosen one decides, else the item's own time. */
export function lineTurnaroundMinutes(
  itemMinutes: number | null,
  options: readonly TurnaroundOption[],
): { minutes: number | null; byOption: string | null } {
  let fastest: { minutes: number; byOption: string } | null = null;
  for (const { name, minutes } of options) {
    if (typeof minutes !== 'number' || !(minutes > 0)) continue;
    if (!fastest || minutes < fastest.minutes) fastest = { minutes, byOption: name };
  }
  return fastest ?? { minutes: itemMinutes, byOption: null };
}
