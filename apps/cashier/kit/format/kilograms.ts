/** "3,4": whole kilograms without a comma. */
export const kilograms = (grams: number): string => String(grams / 1000).replace('.', ',');
