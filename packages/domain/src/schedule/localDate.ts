/** The outlet's date of a moment. */
export const localDate = (ms: number, utcOffsetMin: number): string =>
  new Date(ms + utcOffsetMin * 60_000).toISOString().slice(0, 10);
