import type { Tender } from '@meradin/wire/bills';
import { cachedTenantDisplayName } from '../../api/me';
import { useT } from '../../i18n/I18nProvider';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { useSession } from '../../session/SessionContext';
import { assertShiftOpenForMoney } from '../../shift/noShiftGuard';
import { submitSale } from '../../submit/submitSale';
import { swapCart } from '../cartStore';
import { orderTitle } from '../orderTitle';
import { closeSheet } from '../sheets';
import { useTillPairing } from '../useTillOutlet';
import type { DueBill } from './dueBill';
import { receiptOf } from './receiptOf';

/** Takes the payment of the order before the cashier. */
export function PaySheet({ bill }: { bill: DueBill }) {
  const t = useT();
  const { staffName } = useSession().session;
  const tenantId = useTillPairing()?.tenantId ?? '';

  const pay = async (tenders: readonly Tender[]): Promise<PaidResult> => {
    assertShiftOpenForMoney();
    const paid = { ...bill, tenders };
    const result = await submitSale(paid);
    const receiptNumber = result.kind === 'answered' ? result.orderNumber : result.localReceiptNumber;
    const about = { tenantName: cachedTenantDisplayName(tenantId), cashierName: staffName, receiptNumber };
    return { ...result, receipt: receiptOf(paid, about) };
  };

  const next = () => {
    closeSheet();
    swapCart({ orderType: bill.cart.orderType });
  };

  return (
    <PaymentSheet
      due={bill.due}
      title={orderTitle(bill.cart, t)}
      onPay={pay}
      onClose={closeSheet}
      onDone={next}
    />
  );
}
