import type { ZReportSummary } from '../../api/shift/shiftReports';
import { lateSaleSlipLines } from '../lateSales/lateSaleLines';
import { memberBalanceLines } from './memberBalanceLines';
import { rentalSlipLines } from './rentalSummaryRows';
import type { SectionPrint } from './sectionPrint';
import { sessionSlipLines } from './sessionBlocks';
import { staffLines } from './staffLines';
import { waiterLines } from './waiterLines';

/** The lines of a block on the report of a closed shift, as `rowLine` and `wrapText` make them; "" without any. */
export type ShiftSection = (summary: ZReportSummary, print: SectionPrint) => string;

/** What single subjects print on the report of a shift, one line each. */
export const shiftSections: readonly ShiftSection[] = [
  lateSaleSlipLines,
  memberBalanceLines,
  rentalSlipLines,
  waiterLines,
  staffLines,
  sessionSlipLines,
];

/** Each subject names what it adds to the drawer in its own texts. */
export const cashTermKey = (name: string) => `closeShift.cashTerm.${name}`;
