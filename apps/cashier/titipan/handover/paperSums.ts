import { handoverSums } from '@meradin/domain/titipan/handoverSums';
import type { Translate } from '../../i18n/translate';
import type { GoodsPaperProps } from '../board/GoodsPaper';
import { type Goods, isOpenGoods, owedBack, paidFor } from '../board/goods';
import { refundedRow, rowsBetween } from '../board/sumsBetween';

/** What stands below the lines of an order, and the one sum that counts now. */
export function paperSums(goods: Goods, t: Translate): Pick<GoodsPaperProps, 'sums' | 'total'> {
  const { total, paid, rest, over } = handoverSums({
    total: goods.grand_total_minor,
    paid: paidFor(goods),
  });
  const isOpen = isOpenGoods(goods);
  const kept = isOpen ? 0 : owedBack(goods);
  // Owed on account it is settled here, and paid with the member's other debts.
  const owed = isOpen ? 0 : (goods.on_account_minor ?? 0);
  const rows = [
    { label: t('titipanHandover.total'), amount: total },
    // What the shop keeps for them is paid, too, until they have it back.
    { label: t('titipanHandover.paid'), amount: paid + kept - owed },
  ];
  // After a refund, what is left of their payment says nothing beside the total.
  const tellsPaid = kept > 0 ? paid >= total : paid > 0;
  return {
    sums: [...rowsBetween(goods, t), ...(tellsPaid ? rows : []), ...refundedRow(goods, t)],
    total:
      over + kept > 0
        ? { label: t('titipanHandover.over'), amount: over || kept }
        : owed > 0
          ? { label: t('titipanBoard.onAccount'), amount: owed }
          : { label: t(paid > 0 ? 'titipanHandover.rest' : 'titipanHandover.total'), amount: rest },
  };
}
