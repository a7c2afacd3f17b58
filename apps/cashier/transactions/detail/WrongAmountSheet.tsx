import { addAmounts } from '@meradin/domain/money/amounts';
import type { RecentOrder, RecentOrderPayment } from '../../api/transactions/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { useTakePaymentBack } from './useTakePaymentBack';

/** Asks how much of a payment had really come. */
export function WrongAmountSheet(props: {
  order: RecentOrder;
  payment: RecentOrderPayment;
  subtitle: string;
  /** Its drawer has been counted with the wrong amount. */
  isCounted: boolean;
  onBack?: () => void;
  onClose: () => void;
  onDone: () => void;
}) {
  const t = useT();
  const { payment, isCounted } = props;
  const { busy, takeBack } = useTakePaymentBack(props);
  return (
    <PadEntrySheet
      open
      busy={busy}
      title={t('payCorrection.wrongAmount')}
      subtitle={props.subtitle}
      initial={likelyAmount(props.order, payment)}
      replaceOnType
      max={payment.amount - 1}
      tooMuch={t('payCorrection.notLess')}
      liveLine={() =>
        [t(isCounted ? 'till.wrong.counted' : 'till.wrong.about'), t('payCorrection.moreCame')].join(' ')
      }
      primaryLabel={t('till.wrong.save')}
      secondary={{ label: t('payCorrection.never'), danger: true, onPress: () => void takeBack(0) }}
      onBack={props.onBack}
      onClose={props.onClose}
      onSubmit={(text) => void takeBack(Number(text))}
    />
  );
}

/** Goods that cost less than they were paid with, since their weight was a slip, had likely been paid to the rupiah. */
function likelyAmount(order: RecentOrder, payment: RecentOrderPayment): string {
  if (!order.dropoff && !order.preorder) return '';
  const surplus = addAmounts(order.payments.map((one) => one.amount - one.refunded)) - order.grand_total;
  return surplus > 0 && surplus < payment.amount ? String(payment.amount - surplus) : '';
}
