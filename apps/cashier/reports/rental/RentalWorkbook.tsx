/*
 * Offers the rental report as a workbook for the period and outlet on screen, in the language of
 * the app. A press fetches the file and then saves it under the name that the report gives its
 * days.
 */
import { fetchRentalXlsx } from '../../api/reports/rentalReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useToast } from '../../kit/toast/useToast';
import { canSaveBlob, saveBlob } from '../../platform/media/saveBlob';
import type { DaysReport } from '../frame/useDaysReport';

/** All parts of the report in one file. Only browsers can save it. */
export function RentalWorkbook({ report }: { report: DaysReport<unknown> }) {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  // Comes after the hooks, which React needs to run in the same order on each render.
  if (!canSaveBlob()) return null;
  const { period, outletId, file } = report;
  const take = async () => {
    try {
      const days = { from: period.from, to: period.to, outletId };
      // The fetch is finished before saving starts, and a failure of either ends in the toast
      // below.
      await saveBlob(`sewa-${file.days}.xlsx`, await fetchRentalXlsx(days, locale));
    } catch {
      toast.show(t('reports.export.failed'), { tone: 'danger' });
    }
  };
  return (
    <GhostButton icon={I.Upload} onPress={() => void take()}>
      {t('reports.rental.excel')}
    </GhostButton>
  );
}
