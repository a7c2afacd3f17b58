import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';

/** The one form in which numbers are kept and compared, however they were typed: also "+62 0812…". */
export const phoneOf = (typed: string): string | null =>
  normalizeIDPhone(typed)?.replace(/^\+620+/, '+62') ?? null;
