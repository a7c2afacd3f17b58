/*
 * Maps each report to the capability that it takes, and derives the type of the ids from the keys.
 * useReport and useReportLead look the right up here before they read or lead to a report. With
 * satisfies a value that is no CapabilityKey fails to compile, while the keys stay literal instead
 * of widening to string.
 */
import type { CapabilityKey } from '@meradin/domain/access/matrix';

/** Each report with the right that it takes to see it. */
export const TILL_REPORT_CAPS = {
  salesReport: 'report.sales.view',
  dashboard: 'report.dashboard.view',
  dashboardAttention: 'report.dashboard.view',
  zreports: 'report.zreport.view',
  xShift: 'report.xreport.view',
  pengeluaran: 'cash.expense.classify',
  expiry: 'inventory.adjust',
  stockMovement: 'report.sales.view',
  pb1: 'report.accounting.view',
  taxPayable: 'report.accounting.view',
  reconciliation: 'report.accounting.view',
  cashStatement: 'report.zreport.view',
  operasional: 'report.dashboard.view',
  itemMargin: 'report.sales.view',
  discounts: 'report.sales.view',
  cancelledLines: 'report.sales.view',
  ingredientUsage: 'report.sales.view',
  auditLog: 'report.audit.view',
  points: 'report.sales.view',
  saldo: 'report.sales.view',
  cohorts: 'report.sales.view',
  rfm: 'report.sales.view',
  rental: 'report.sales.view',
  petugas: 'report.sales.view',
  booking: 'report.sales.view',
  pl: 'report.accounting.view',
  cashFlow: 'report.accounting.view',
  balanceSheet: 'report.accounting.view',
  trialBalance: 'report.accounting.view',
  ledger: 'report.accounting.view',
  arAging: 'report.accounting.view',
  apAging: 'report.accounting.view',
} as const satisfies Record<string, CapabilityKey>;

/**
 * Follows the map, so an id can't be added without naming its right.
 */
export type ReportId = keyof typeof TILL_REPORT_CAPS;
