import { translate } from '../../../i18n/translate';
import { enqueuePrint } from '../../../printer/queue';
import { renderZReport, type ZReportSlipInput } from './renderZReport';

/** Queues the report on the cashier's printer; false when it could not be laid out. */
export function printZReport(input: ZReportSlipInput): boolean {
  const { outletName: outlet, lang, reprint } = input;
  try {
    const key = reprint ? 'print.job.zreportReprintTpl' : 'print.job.zreportTpl';
    enqueuePrint({
      kind: 'zreport',
      label: translate(key, lang, { outlet }).trim(),
      payload: renderZReport(input),
    });
    return true;
  } catch (error) {
    console.warn('printer: the Z report could not be rendered', error);
    return false;
  }
}
