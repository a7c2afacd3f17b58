/*
 * Builds one payload from all signs and sends it either to the page printing of the platform or to
 * the print queue of the till. The toast only says that the job was queued, not that paper came
 * out.
 */
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { printPage } from '../../platform/printer/printPage';
import { concat } from '../../printer/escpos';
import { DEFAULT_STATION } from '../../printer/printerDevice';
import { ensureCanPrint } from '../../printer/printSupport';
import { enqueuePrint } from '../../printer/queue';
import { servingPrinter } from '../../printer/routing';
import { slipHtml } from '../../printer/slipHtml';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { signBytes } from './signBytes';

export interface PrintedSign {
  /** "Meja 6", or the waiter who carries it. */
  name: string;
  url: string;
}

/** Puts the signs of tables on paper: the till's own, or where it has none, whatever the browser prints on. */
export function usePrintSigns(): (signs: readonly PrintedSign[]) => void {
  const t = useT();
  const toast = useToast();
  return (signs) => {
    const business = printedBusinessName(getTillOutlet()?.name ?? '');
    const hint = t('qrTables.hint');
    // Each sign ends with its own cut, so eight tables are one job that comes out as eight pieces.
    const payload = concat(...signs.map(({ name, url }) => signBytes({ business, name, url, hint })));
    // `printPage` may be missing on a platform; then the job goes on to the check below even
    // without a printer of its own.
    if (!servingPrinter('qr_signage', DEFAULT_STATION) && printPage) return printPage(slipHtml(payload));
    if (!ensureCanPrint()) return;
    // Names each sign, so the single job can be recognised by its tables.
    const label = t('qrTables.printTpl', { name: signs.map(({ name }) => name).join(', ') });
    enqueuePrint({ kind: 'qr_signage', label, payload });
    toast.show(t('tx.toast.printing'));
  };
}
