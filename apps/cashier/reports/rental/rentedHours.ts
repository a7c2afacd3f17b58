/** To a tenth, as people say it. */
export const hoursOf = (minutes: number): number => Math.round(minutes / 6) / 10;

export const wholePercent = (bp: number): string => `${Math.round(bp / 100)}%`;

const BAND = 3;

/** Of three hours, so that a whole day has room beside a unit. */
export const shareInBand = (hours: readonly number[], band: number): number =>
  hours.slice(band * BAND, (band + 1) * BAND).reduce((sum, share) => sum + share, 0) / BAND;
