/*
 * Shows one debt as a checkbox row. The tick is not kept here: a press only calls `onToggle`, and
 * the parent answers with a new `isChosen`. Sale time and outlet come from where the debt was
 * made, which need not be the outlet of this till.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { CustomerDebt } from '@meradin/wire/customers/debts';
import { debtOutstanding } from '../../api/customers/debts';
import { soldAt, soldElsewhere } from '../../api/outlet/soldAt';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Tick } from '../../kit/controls/Tick';
import { outletDayTime } from '../../kit/format/days';
import { fmtIDR } from '../../kit/format/money';
import { fmtQty } from '../../kit/format/quantity';
import { Press } from '../../kit/Press';
import { RecordRow } from './RecordRow';

/** One sale that isn't paid yet. Ticked, it will be paid with the others. */
export function DebtRow(props: { debt: CustomerDebt; isChosen: boolean; onToggle: () => void }) {
  const t = useT();
  const { debt, isChosen } = props;
  const locale = useLocale();
  const goods = debt.goods.map(({ name: sold, name_localized: names, quantity }) => {
    const name = pickLocalized(names, locale, sold);
    // The quantity is text and is compared as text: '1' leaves the bare name, while '2' is turned
    // into a number and put behind it, as in "Kopi ×2".
    return quantity === '1' ? name : `${name} ×${fmtQty(Number(quantity))}`;
  });
  // Without goods the join gives an empty string, so the order number steps in; the checkbox takes
  // its label from the same title and would otherwise have none.
  const title = goods.join(', ') || debt.order_number;
  return (
    <Press role="checkbox" checked={isChosen} label={title} onPress={props.onToggle}>
      <RecordRow
        title={title}
        sub={[
          debt.nota_number ? shortNota(debt.nota_number) : debt.order_number,
          soldElsewhere(debt),
          // As it stands on their receipt.
          outletDayTime(debt.created_at, utcOffsetOf(soldAt(debt)), locale),
          debt.paid_minor > 0 && t('members.part.ofTpl', { owed: fmtIDR(debt.amount_minor) }),
          debt.over_ceiling && t('members.debt.overCeiling'),
          debt.customer_mismatch && t('members.debt.customerMismatch'),
          debt.notes,
        ]}
        amount={debtOutstanding(debt)}
        mark={<Tick isOn={isChosen} />}
      />
    </Press>
  );
}
