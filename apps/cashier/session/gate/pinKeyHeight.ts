/** On a phone, so that the keys leave room for the face above them. */
export const pinKeyHeight = (windowHeight: number): number =>
  windowHeight < 560 ? 46 : windowHeight < 700 ? 52 : 64;
