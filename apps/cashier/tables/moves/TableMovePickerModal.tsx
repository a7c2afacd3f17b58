import type { ActiveTab } from '../../api/bills/tabsView';
import { billTitle } from '../../bills/billTitle';
import { useT } from '../../i18n/I18nProvider';
import { TablePickerSheet } from './TablePickerSheet';
import { useMovePick } from './useMovePick';

/** Asks where the guests of a bill go. */
export function TableMovePickerModal({ bill, onClose }: { bill: ActiveTab; onClose: () => void }) {
  const t = useT();
  const { question, pick } = useMovePick(onClose);
  return (
    question ?? (
      <TablePickerSheet
        outletId={bill.outlet_id}
        title={t('moveTable.title')}
        subtitle={billTitle(bill, t)}
        current={bill.table_id}
        onPick={(place) => pick(bill, place)}
        onClose={onClose}
      />
    )
  );
}
