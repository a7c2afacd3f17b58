import { useT } from '../../i18n/I18nProvider';
import { LoadError } from '../../kit/settings/LoadError';
import type { ReportLoad } from '../../reports/load/useReport';
import { RowsCard } from './RowsCard';

/** In the place of a card whose figures didn't come; nothing while they may, or where there are none. */
export function MissedCard<T>({ title, load }: { title: string; load: ReportLoad<T> }) {
  const t = useT();
  if (load.state.kind !== 'error') return null;
  return (
    <RowsCard testID="dasbor-missed" title={title} unit="">
      <LoadError message={t('load.error')} onRetry={load.refresh} />
    </RowsCard>
  );
}
