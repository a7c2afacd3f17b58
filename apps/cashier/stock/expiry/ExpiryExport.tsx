import type { ExpiryRow } from '@meradin/wire/stock/inventory';
import { isCsvTooLarge, shareCsv } from '../../api/reports/exportCsv';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useToast } from '../../kit/toast/useToast';
import { expiryCsv } from './expiryCsv';

/** The list as a file, such as for the supplier who takes goods back. */
export function ExpiryExport(props: { rows: readonly ExpiryRow[]; outletId: string; days: number }) {
  const t = useT();
  const lang = useCurrentLang();
  const toast = useToast();
  const { rows, outletId, days } = props;
  const share = async () => {
    try {
      await shareCsv(`expiry-${outletId}-${days}d.csv`, expiryCsv(rows, t, lang), t('stock.place.expiry'));
    } catch (error) {
      const problem = isCsvTooLarge(error) ? 'reports.export.tooLargeNative' : 'reports.export.failed';
      toast.show(t(problem), { tone: 'danger' });
    }
  };
  return (
    <GhostButton icon={I.Upload} onPress={() => void share()}>
      {t('reports.export.action')}
    </GhostButton>
  );
}
