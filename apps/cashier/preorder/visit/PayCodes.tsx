import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { useState } from 'react';
import { preorderBoard } from '../../api/preorder/board';
import { useT } from '../../i18n/I18nProvider';
import { saidNumber } from '../../titipan/board/goodsWords';
import { TakeAhead } from '../../titipan/handover/PayAheadSheet';
import { withPaid } from '../board/preorder';

/** What was ordered, and how much of it is paid now: nothing for some. */
export interface OrderedDeposit {
  row: TitipanRow;
  amount: number;
}

/**
 * One code for each order, since the server books what comes by it on that order, whoever looks. What is closed without
 * being paid stays with its order, and any till can take it. `onDone` hears how the orders stand then.
 */
export function PayCodes(props: {
  ordered: readonly OrderedDeposit[];
  onDone: (rows: readonly TitipanRow[]) => void;
}) {
  const t = useT();
  const [at, setAt] = useState(0);
  const [paid] = useState(() => new Set<string>());
  const owed = props.ordered.filter(({ amount }) => amount > 0);
  const now = owed[at];
  if (!now) return null;
  const next = () => {
    if (at + 1 < owed.length) return setAt(at + 1);
    props.onDone(
      props.ordered.map(({ row, amount }) => (paid.has(row.order_id) ? withPaid(row, amount) : row)),
    );
  };
  const { order_id, outlet_id, customer_name } = now.row;
  const who = `${saidNumber(now.row)} ${customer_name}`;
  return (
    <TakeAhead
      key={order_id}
      goods={now.row}
      {...(owed.length > 1 && {
        title: t('preorderVisit.codeOf', { who, n: at + 1, all: owed.length }),
      })}
      {...(at + 1 < owed.length && { nextLabel: t('preorderVisit.nextCode') })}
      amount={now.amount}
      methods={BY_CODE}
      onPaid={() => {
        paid.add(order_id);
        void preorderBoard.refresh(outlet_id);
      }}
      onClose={next}
    />
  );
}

const BY_CODE = ['qris_dynamic'];
