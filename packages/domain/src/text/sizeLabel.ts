/** Bands keep kinds of sizes apart: 0 numbers (38, 40 EU), 1 letters (S, XL), 2 numbered L (2L, L2), 3 no size. */
export interface SizeRank {
  band: 0 | 1 | 2 | 3;
  value: number;
}

const LETTER_SIZES = ['SS', 'XS', 'S', 'M', 'L', 'XL', 'XXL', 'XXXL'];

export function sizeRank(label: string): SizeRank {
  const size = label.trim().toUpperCase();
  const numberedL = /^(?:(\d+)L|L(\d+))$/.exec(size);
  if (numberedL) return { band: 2, value: Number(numberedL[1] ?? numberedL[2]) };
  const number = /^\d+/.exec(size);
  if (number) return { band: 0, value: Number(number[0]) };
  const value = LETTER_SIZES.indexOf(size);
  return value < 0 ? { band: 3, value: 0 } : { band: 1, value };
}

const isSize = (label: string) => sizeRank(label).band < 3;

export function allRecognisableSizes(labels: readonly string[]): boolean {
  return labels.length > 0 && labels.every(isSize);
}

/** Small to large. A single label that is no size leaves the whole list in the order someone gave it. */
export function sortBySizeLabel<T>(items: T[], labelOf: (item: T, index: number) => string): T[] {
  const labelled = items.map((item, index) => {
    const label = labelOf(item, index);
    return { item, label, ...sizeRank(label) };
  });
  if (labelled.some((entry) => entry.band === 3)) return items;
  return labelled
    .sort((a, b) => a.band - b.band || a.value - b.value || a.label.localeCompare(b.label, 'id'))
    .map((entry) => entry.item);
}
