import { addAmounts } from '@meradin/domain/money/amounts';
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
 * being paid stays with its order, and any till can take it; nobody is then asked for the next one. `onDone` hears how
 * the orders stand, and how much of it is still to be paid.
 */
export function PayCodes(props: {
  ordered: readonly OrderedDeposit[];
  onDone: (rows: readonly TitipanRow[], unpaid: number) => void;
}) {
  const t = useT();
  const [at, setAt] = useState(0);
  const [paid] = useState(() => new Set<string>());
  const owed = props.ordered.filter(({ amount }) => amount > 0);
  const now = owed[at];
  if (!now) return null;
  const end = () => {
    const isPaid = ({ row }: OrderedDeposit) => paid.has(row.order_id);
    props.onDone(
      props.ordered.map((each) => (isPaid(each) ? withPaid(each.row, each.amount) : each.row)),
      addAmounts(owed.filter((each) => !isPaid(each)).map(({ amount }) => amount)),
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
      onDone={() => (at + 1 < owed.length ? setAt(at + 1) : end())}
      onClose={end}
    />
  );
}

const BY_CODE = ['qris_dynamic'];
