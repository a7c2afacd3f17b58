import { splitCustomLines } from '@meradin/domain/shift/customPaymentLines';
import { type NoncashTakings, recordedBySource } from '@meradin/domain/shift/noncashReconciliation';
import type { ZReportSummary } from '../../../api/shift/shiftReports';

export interface TenderLine {
  method: string;
  amount: number;
  /** Of a method that the outlet has named itself. */
  name?: string | undefined;
  /** Shown below the method that it runs on. */
  underRail: boolean;
}

/** Where nothing is left of what the guests have paid. */
export const noPaymentsKey = ({ payment_breakdown }: Pick<ZReportSummary, 'payment_breakdown'>): string =>
  Object.keys(payment_breakdown).length > 0 ? 'closeShift.allReturned' : 'closeShift.noPayments';

/**
 * How a shift was paid, by where its money is, as the comparison has it. The outlet's own methods stand below those that
 * they run on.
 */
export function tenderLinesUnderRails(
  report: NoncashTakings & Pick<ZReportSummary, 'custom_methods'>,
): TenderLine[] {
  const { custom_methods } = report;
  const base = Object.entries(recordedBySource(report)).map(([method, gross_minor]) => ({
    method,
    gross_minor,
  }));
  const lines = splitCustomLines(base, custom_methods).map((line) => ({
    method: line.method,
    amount: line.gross_minor,
    name: 'name' in line ? line.name : undefined,
  }));
  const rails = new Set(base.map(({ method }) => method));
  return [
    ...base.flatMap(({ method }) => lines.filter((line) => line.method === method)),
    ...lines.filter(({ method }) => !rails.has(method)),
  ].map((line) => ({
    ...line,
    underRail: Boolean(line.name) && lines.some((other) => other.method === line.method && !other.name),
  }));
}
