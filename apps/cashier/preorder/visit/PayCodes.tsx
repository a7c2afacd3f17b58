import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { useState } from 'react';
import { preorderBoard } from '../../api/preorder/board';
import { TakeAhead } from '../../titipan/handover/PayAheadSheet';

export interface OwedDeposit {
  row: TitipanRow;
  amount: number;
}

/**
 * One code for each order, since the server books what comes by it on that order, whoever looks. What is closed without
 * being paid stays with its order, and any till can take it.
 */
export function PayCodes({ owed, onDone }: { owed: readonly OwedDeposit[]; onDone: () => void }) {
  const [at, setAt] = useState(0);
  const now = owed[at];
  if (!now) return null;
  const next = () => (at + 1 < owed.length ? setAt(at + 1) : onDone());
  return (
    <TakeAhead
      key={now.row.order_id}
      goods={now.row}
      amount={now.amount}
      methods={BY_CODE}
      onPaid={() => void preorderBoard.refresh(now.row.outlet_id)}
      onClose={next}
    />
  );
}

const BY_CODE = ['qris_dynamic'];
