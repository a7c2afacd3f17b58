import { useState } from 'react';
import { TableBillsSheet } from '../../bills/TableBillsSheet';
import { useT } from '../../i18n/I18nProvider';
import { TableMovePickerModal } from '../moves/TableMovePickerModal';
import type { TableActionProps } from './actions';

/** Of several bills at a table, one moves. */
export function MoveGuests({ place, onClose }: TableActionProps) {
  const t = useT();
  const { table, bills } = place;
  const [bill, choose] = useState(bills.length === 1 ? bills[0] : undefined);
  if (bill) return <TableMovePickerModal bill={bill} onClose={onClose} />;
  return (
    <TableBillsSheet
      tableCode={table.code}
      bills={bills}
      question={t('moveTable.whichBill')}
      onOpen={choose}
      onClose={onClose}
    />
  );
}
