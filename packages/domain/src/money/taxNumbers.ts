/** A range of serial numbers for tax invoices, as the tax office hands it out. */
export interface NsfpAllocation {
  rangeStart: number;
  /** Included. */
  rangeEnd: number;
  /** Past `rangeEnd` once the range is used up. */
  nextUnused: number;
}

/** Takes the next `count` numbers; the caller stores the new allocation. */
export function consumeNsfp(
  allocation: NsfpAllocation,
  count: number,
): { numbers: number[]; newAllocation: NsfpAllocation & { exhausted: boolean } } {
  const { rangeStart, rangeEnd, nextUnused } = allocation;
  if (count < 0) throw new Error(`consumeNsfp: count must be non-negative, got ${count}`);
  if (nextUnused > rangeEnd && count > 0) {
    throw new Error(`consumeNsfp: allocation exhausted (next_unused=${nextUnused}, range_end=${rangeEnd})`);
  }
  const remaining = Math.max(0, rangeEnd - nextUnused + 1);
  if (count > remaining) {
    throw new Error(
      `consumeNsfp: count ${count} exceeds remaining ${remaining} in allocation [${rangeStart}-${rangeEnd}]`,
    );
  }
  const next = nextUnused + count;
  return {
    numbers: Array.from({ length: count }, (_, index) => nextUnused + index),
    newAllocation: { rangeStart, rangeEnd, nextUnused: next, exhausted: next > rangeEnd },
  };
}

export function formatFakturNumber(prefix: string, year: number, serial: number): string {
  return `${prefix}-${String(year % 100).padStart(2, '0')}.${String(serial).padStart(8, '0')}`;
}

/** The digits of a number typed with or without its separators; empty when it holds anything else. */
function identifierDigits(text: string): string {
  const digits = text.replace(/[\s.-]/g, '');
  return /^\d+$/.test(digits) ? digits : '';
}

/** Taxpayer numbers have 15 digits, newer ones 16. */
export function isValidNPWP(text: string): boolean {
  return [15, 16].includes(identifierDigits(text).length);
}

/** National identity numbers have 16 digits. */
export function isValidNIK(text: string): boolean {
  return identifierDigits(text).length === 16;
}

/** "01.234.567.8-901.234"; the newer 16 digits are written without separators. */
export function formatNPWP(text: string): string {
  return identifierDigits(text).replace(/^(\d{2})(\d{3})(\d{3})(\d)(\d{3})(\d{3})$/, '$1.$2.$3.$4-$5.$6');
}
