/*
 * Picks what to move from a table and opens the picker for it. Guests without a bill go first,
 * then the one bill that is there or has been chosen; otherwise a list asks which bill is meant,
 * and choosing one renders the move picker.
 */
import { useState } from 'react';
import { TableBillsSheet } from '../../bills/TableBillsSheet';
import { useT } from '../../i18n/I18nProvider';
import { MoveSeated } from '../moves/MoveSeated';
import { TableMovePickerModal } from '../moves/TableMovePickerModal';
import { seatedWithoutBill } from '../moves/useMoveSeat';
import type { TableActionProps } from './actions';

/** Of several bills at a table, one moves, and without any whoever sits there. */
export function MoveGuests({ place, onClose }: TableActionProps) {
  const t = useT();
  const { table, bills } = place;
  const [bill, choose] = useState(bills.length === 1 ? bills[0] : undefined);
  // Read once when the sheet opens, so a later change of `place` doesn't switch the sheet under
  // the cashier's hands.
  const [guests] = useState(() => seatedWithoutBill(place));
  if (guests) return <MoveSeated guests={guests} from={table} onClose={onClose} />;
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
