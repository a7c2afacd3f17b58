import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { useCan } from '../../session/permissions/useCan';
import { requestReport } from '../../shell/reportRequest';

/** From the cash of this shift to everything that was spent. */
export function SpendingLink() {
  const t = useT();
  if (!useCan('cash.expense.classify')) return null;
  return (
    <GhostButton onPress={() => requestReport({ id: 'pengeluaran' })}>{t('pgFix.openFromTill')}</GhostButton>
  );
}
