/*
 * Gathers reminders for whoever fetches an open order, as finished texts: first what other orders
 * of theirs were overpaid, then what they owe on account. Orders of the same outlet are searched
 * for the first, and `debtorOf` finds the person for the second.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { mayBeSameName } from '@meradin/domain/text/shortName';
import { findNumberOwner, getCachedCustomerById } from '../../api/customers/customersCache';
import { useOwed } from '../../customers/useOwed';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { type Goods, isOpenGoods, owedBack } from '../board/goods';
import { saidNumber } from '../board/goodsWords';
import { useGoods } from '../board/useGoods';

/** What whoever fetches an order has left open before: money that the shop keeps for them, and what they owe. */
export function useOpenFromBefore(goods: Goods): string[] {
  const t = useT();
  const all = useGoods(goods.outlet_id) ?? [];
  const isOpen = isOpenGoods(goods);
  // For an order no longer open there is no debtor and nothing kept, so the list is empty. The
  // hook below still runs, with no id, because hooks must be called in the same order on each
  // render.
  const debtor = isOpen ? debtorOf(goods) : null;
  const owed = useOwed(debtor?.id)?.open_total_amount_minor ?? 0;
  const kept = isOpen ? all.filter((each) => owedBack(each) > 0 && isOfSame(each, goods)) : [];
  return [
    ...(kept.length > 0
      ? [
          `${kept.map(saidNumber).join(', ')}: ${t('titipanBoard.overpaid')} ${fmtIDR(addAmounts(kept.map(owedBack)))}`,
        ]
      : []),
    // A boarding house owes what its tenants fetch.
    ...(debtor && owed > 0 ? [`${debtor.name}: ${t('titipanBoard.onAccount')} ${fmtIDR(owed)}`] : []),
  ];
}

/** A son gives his mother's number. */
const isOfSame = (each: Goods, goods: Goods): boolean =>
  each.order_id !== goods.order_id &&
  ((goods.customer_id !== null && each.customer_id === goods.customer_id) ||
    (goods.customer_phone_e164 !== null &&
      each.customer_phone_e164 === goods.customer_phone_e164 &&
      mayBeSameName(each.customer_name, goods.customer_name)));

/**
 * A linked customer counts as they are, with the cached name before the one on the order.
 * Otherwise the owner of the phone number is taken, but only if the names may be the same.
 */
function debtorOf({ customer_id: id, customer_name: name, customer_phone_e164: phone }: Goods) {
  if (id) return { id, name: getCachedCustomerById(id)?.name ?? name };
  const owner = findNumberOwner(phone ?? '');
  return owner && mayBeSameName(owner.name, name) ? owner : null;
}
