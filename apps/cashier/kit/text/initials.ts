/** The first letters of the first two words: "toko maju jaya" gives "TM". */
export const initials = (name: string): string =>
  name
    .trim()
    .split(/\s+/)
    .slice(0, 2)
    // By whole characters: half of a picture sign would be drawn as a box.
    .map((word) => [...word][0] ?? '')
    .join('')
    .toUpperCase();
