/*
 * Turns one order into a record row without fetching or storing anything. The order's kind decides
 * the title, its preorder or dropoff decides which number identifies it, and the unpaid remainder
 * decides whether the row speaks of money owed or of how it was paid. MemberDetail uses it for
 * both its unpaid and its paid section.
 */
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { pickModifierName } from '../../i18n/localizedNames';
import { fmtIDR } from '../../kit/format/money';
import { orderTenderLabel } from '../../payment/methodFamily';
import { RecordRow } from './RecordRow';

/** Something that a member has bought: what it came to, or what is missing of that. */
export function BoughtRow({ order, when }: { order: RecentOrder; when: (at: string) => string }) {
  const t = useT();
  const lang = useCurrentLang();
  // With 105,000 left of 135,000, the amount is 105,000 and the line below names the 135,000; if
  // nothing was paid yet the two are equal and that part is left out.
  const { kind, lines, preorder, dropoff, payments, grand_total, left_unpaid_minor: left } = order;
  return (
    <RecordRow
      title={
        kind === 'debt_settlement'
          ? t('members.settled')
          : lines
              .filter(({ cancelled, parent_order_item_id: part }) => !cancelled && !part)
              .map(({ name, name_localized: names }) => pickModifierName(names, lang) || name)
              .join(', ')
      }
      sub={[
        preorder
          ? t('members.preorderTpl', { nota: shortNota(preorder.nota_number) })
          : dropoff
            ? shortNota(dropoff.nota_number)
            : order.order_number,
        when(order.closed_at ?? order.opened_at),
        left
          ? left < grand_total && t('members.part.ofTpl', { owed: fmtIDR(grand_total) })
          : orderTenderLabel(order, t),
        payments.some(({ refunded }) => refunded > 0) && t('members.refunded'),
      ]}
      amount={left ?? grand_total}
    />
  );
}
