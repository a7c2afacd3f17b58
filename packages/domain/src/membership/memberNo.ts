/** Three digits say who gave it, the others count: M-0010012. */
export const memberNoOf = (prefix: string, block: string, sequence: number): string =>
  `${prefix}-${block}${String(sequence).padStart(4, '0')}`;
