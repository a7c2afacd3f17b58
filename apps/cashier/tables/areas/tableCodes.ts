/*
 * Orders tables by code: numbers count by value, and case and accents are ignored, so "a2" ties
 * with "A2".
 */
import type { FloorTable } from '@meradin/wire/tables/tables';

/** "T2" stands before "T10". */
export const compareCodeNumeric = new Intl.Collator('id-ID', { numeric: true }).compare;

const sameLetters = new Intl.Collator('id-ID', { numeric: true, sensitivity: 'base' });

export const compareTableCode = (a: Pick<FloorTable, 'code'>, b: Pick<FloorTable, 'code'>): number =>
  sameLetters.compare(a.code, b.code);
