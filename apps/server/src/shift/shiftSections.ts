import type { OrderRow } from '../bills/rows.ts';
import { preorderDeposits } from '../preorder/preorderDeposits.ts';
import { lateSales } from './lateSales.ts';
import { memberBalances } from './memberBalances.ts';
import { rentalSummary } from './rentalSummary.ts';
import { classSection, memberSection, packSection } from './sessionSections.ts';
import type { ShiftMoney } from './shiftMoney.ts';
import type { ShiftSection } from './shiftSection.ts';
import { staffSection } from './staffSection.ts';
import { toSafe } from './toSafe.ts';
import { waiterSums } from './waiterSums.ts';

/** Of the bills that the shift has sold; `until` is when its drawer was counted. */
type SectionOf = (money: ShiftMoney, sold: readonly OrderRow[], until: string | null) => ShiftSection;

/** What single subjects add to the reports of a shift, one line each. */
export const shiftSections: SectionOf[] = [
  lateSales,
  memberBalances,
  toSafe,
  rentalSummary,
  waiterSums,
  staffSection,
  packSection,
  memberSection,
  classSection,
  preorderDeposits,
];
