import type { MenuBookData } from '../bookTypes';

/** The text that says what comes on top of the prices. */
export function notIncluded({ taxExcl, serviceExcl }: MenuBookData): string | undefined {
  if (taxExcl && serviceExcl) return 'book.taxServiceExcl';
  return taxExcl ? 'book.taxExcl' : serviceExcl && 'book.serviceExcl';
}
