import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { type ReactNode, useRef, useState } from 'react';
import { attachTabCustomer } from '../../api/bills/tabsChanges';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { useMemberMoney } from '../../customers/useMemberMoney';
import { useOwed } from '../../customers/useOwed';
import type { PaymentSheetProps } from '../../payment/PaymentSheet';
import type { Goods } from '../board/goods';
import { localPhone } from './localPhone';

/**
 * Who settles goods with more than money: the member for whom they were taken in, or whoever says so at the counter.
 * They may have given only a name then.
 */
export function useGoodsMember(goods: readonly Goods[]): Pick<PaymentSheetProps, 'saldo' | 'points'> & {
  member: { id: string; name: string } | null;
  account: NonNullable<PaymentSheetProps['account']>;
  readSaldo: () => Promise<void>;
  /** From then on the orders are theirs. Rejects when the server refuses. */
  attach: () => Promise<void>;
  picker: ReactNode;
} {
  const [first] = goods;
  const [picked, pick] = useState<Pick<ListedCustomer, 'id' | 'name'> | null>(null);
  const [isPicking, setPicking] = useState(false);
  const [notes, setNotes] = useState('');
  const attached = useRef(new Map<string, string | null>());
  const known = goods.every(({ customer_id }) => customer_id === first?.customer_id) && first?.customer_id;
  const member = picked ?? (known ? { id: known, name: first!.customer_name } : null);
  const owed = useOwed(member?.id);
  const { saldo, points, readSaldo } = useMemberMoney(member);

  const attach = async () => {
    if (!member) return;
    for (const { order_id, customer_id, customer_name } of goods) {
      if ((attached.current.get(order_id) ?? customer_id) === member.id) continue;
      // The name on the nota stays, which the bag has, too.
      await attachTabCustomer(order_id, member.id, customer_name);
      attached.current.set(order_id, member.id);
    }
  };

  return {
    member,
    saldo,
    points,
    readSaldo,
    attach,
    account: {
      customerName: member?.name,
      owed,
      notes,
      onNotes: setNotes,
      onPickCustomer: () => setPicking(true),
    },
    picker: isPicking && (
      <CustomerSearchSheet
        open
        current={member}
        guess={first && { name: first.customer_name, phone: localPhone(first.customer_phone_e164) }}
        onPick={({ id, name }) => {
          pick({ id, name });
          setPicking(false);
        }}
        onClose={() => setPicking(false)}
      />
    ),
  };
}
