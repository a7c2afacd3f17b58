import type { ShiftFigures } from '@meradin/wire/shift/shiftReports';
import type { ShiftSections } from '@meradin/wire/shift/shiftSections';

/** What one subject adds to the reports of a shift. */
export interface ShiftSection {
  /** What the reports say of it; nothing where nothing happened. */
  fields?: Pick<ShiftFigures, keyof typeof ShiftSections & keyof ShiftFigures>;
  /**
   * Cash in the drawer that isn't among the payments, movements and expenses of the shift, by what it is; below zero
   * what isn't in there. The till names each by its text `closeShift.cashTerm.<name>`.
   */
  cash?: Record<string, number>;
}
