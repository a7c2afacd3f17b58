import type { Tender } from '@meradin/wire/bills/bills';
import { useRef, useState } from 'react';
import { DisplayError } from '../../api/http/apiError';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { isLocalOrderId } from '../../api/write/clientEventId';
import { isTabDriftError } from '../../api/write/refusal';
import type { Cart } from '../../cart/cart';
import { cartIdentity } from '../../cart/cartIdentity';
import { useCart } from '../../cart/cartStore';
import { overpaidOnPlainTab } from '../../cart/useTotals';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { isOwed } from '../../payment/tenders';
import { useSession } from '../../session/SessionContext';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { assertShiftOpenForMoney } from '../../shift/noShiftGuard';
import type { PaidCart } from '../../submit/saleBody';
import { submitSale } from '../../submit/submitSale';
import { discountApprovalTerms } from '../discount/discountApproval';
import { MemberSheet } from '../place/MemberSheet';
import { closeSheet, openSheet } from '../sheets';
import { askForHandBack } from './askForHandBack';
import { type DueBill, readDueBill, readRules } from './dueBill';
import { receiptOf } from './receiptOf';
import { refreshAfterSale } from './refreshAfterSale';
import { resetCartAfterPay } from './resetCartAfterPay';
import { useOtherBillsNotice } from './useOtherBillsNotice';

interface PaySheetProps {
  bill: DueBill;
  /** How it was paid when nobody learned what became of that. */
  uncertain?: readonly Tender[];
}

/** Takes the payment of the order before the cashier. */
export function PaySheet({ bill, uncertain }: PaySheetProps) {
  const t = useT();
  const { staffName } = useSession().session;
  const toast = useToast();
  const tellOtherBills = useOtherBillsNotice();
  const customer = useCart((cart) => cart.customer) ?? bill.cart.customer;
  const [isPicking, setPicking] = useState(false);
  const [notes, setNotes] = useState('');
  /** The kitchen got the order with the payment. */
  const isCooking = useRef(false);

  const handBack = overpaidOnPlainTab(bill.cart, bill.totals);

  const pay = async (tenders: readonly Tender[]): Promise<PaidResult> => {
    assertShiftOpenForMoney();
    const terms: PaidCart['terms'] = {
      ...discountApprovalTerms(bill.cart),
      ...(isOwed(tenders) && customer && { bon: { customer_id: customer.id, notes: notes.trim() } }),
      ...(handBack > 0 && { dp_change_method: 'cash' }),
    };
    const paid = { ...bill, cart: { ...bill.cart, customer }, tenders, terms };
    const result = await submitSale(paid).catch(askAgainIfChanged);
    if (result.kind === 'answered') {
      refreshAfterSale();
      isCooking.current = result.kitchenPrintOwner !== undefined;
    }
    const receiptNumber = result.kind === 'answered' ? result.orderNumber : result.localReceiptNumber;
    const about = {
      tenantName: printedBusinessName(bill.outlet.name),
      cashierName: staffName,
      receiptNumber,
    };
    return { ...result, receipt: receiptOf(paid, about), handBack };
  };

  const tellKitchenKnows = () => {
    const { orderType, table } = bill.cart;
    if (!isCooking.current || orderType !== 'dinein') return;
    const tableLabel = table ? ` (${t('sellCart.tableTpl', { code: table.code })})` : '';
    toast.show(t('toast.kitchenDispatched', { tableLabel }), { tone: 'success' });
  };

  /** Another till has added to the bill, or a tax is another one: the guest hears the new sum before anybody takes it. */
  const askAgainIfChanged = async (error: unknown): Promise<never> => {
    if (!isTabDriftError(error)) throw error;
    await readRules();
    const changed = await readDueBill();
    if (!changed) throw new DisplayError(t('toast.billClosedElsewhere'));
    openSheet({ kind: 'pay', bill: changed });
    throw new DisplayError(t('paysheet.billChangedTpl', { amount: fmtIDR(changed.due) }));
  };

  const next = () => {
    tellKitchenKnows();
    tellOtherBills(bill.cart);
    resetCartAfterPay(bill.cart);
    closeSheet();
  };

  return (
    <>
      <PaymentSheet
        due={bill.due}
        title={cartIdentity(bill.cart, t)}
        billId={serverBillId(bill.cart)}
        account={{
          customerName: customer?.name,
          onPickCustomer: () => setPicking(true),
          notes,
          onNotes: setNotes,
        }}
        onDeposit={bill.cart.orderId ? () => openSheet({ kind: 'deposit', bill }) : undefined}
        onSplitBill={bill.cart.orderId ? () => openSheet({ kind: 'split' }) : undefined}
        uncertain={uncertain}
        handBack={handBack}
        onAgree={handBack > 0 ? () => askForHandBack(bill.cart.orderId, handBack, t) : undefined}
        onPay={pay}
        onClose={closeSheet}
        onDone={next}
      />
      {isPicking && <MemberSheet onClose={() => setPicking(false)} />}
    </>
  );
}

/** Missing while the bill itself waits to be sent. */
function serverBillId({ orderId }: Cart): string | undefined {
  const id = orderId && resolveOrderId(orderId);
  return id && !isLocalOrderId(id) ? id : undefined;
}
