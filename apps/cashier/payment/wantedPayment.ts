import type { Tender } from '@meradin/wire/bills/bills';
import type { QrisCharge } from '@meradin/wire/payment/qris';
import type { DebtAccount } from './debtAccount';
import type { PaidResult, PaidSale } from './paidSale';
import type { MemberPoints } from './pointsOffer';
import type { UnheardCode } from './qris/savedCharge';
import type { MemberSaldo } from './SaldoPanel';
import type { PaymentMethods } from './usePaymentMethods';

/** What belongs to a payment beside its tenders. */
export interface PaymentExtras {
  /** Pays the tender of the method "voucher". */
  voucherCode?: string;
}

/** What is to pay and how it may be paid, from whoever then books it. */
export interface WantedPayment {
  /** What is collected now, rounded. */
  due: number;
  /** While this is the same object, the payment goes on where it was, however often the sheet is drawn anew. */
  about?: object;
  /** An open bill that the server knows can be paid by a code for its exact amount. */
  billId?: string;
  /** Has come by such codes already, at whichever till: the payment begins with it. */
  arrived?: number;
  /** Makes such a code for what is no bill; `billId` is then any id that is new for this payment. */
  makeCode?: (amount: number) => Promise<QrisCharge>;
  /** Was made for the same before, and nobody has heard what became of it: money that is seen now may have come by it. */
  leftCode?: UnheardCode | undefined;
  /** Lets a customer pay later. */
  account?: DebtAccount;
  /** What the customer has paid ahead. */
  saldo?: MemberSaldo;
  /** What they have earned. */
  points?: MemberPoints;
  /** The only methods that will do, by their wire names; else whatever the outlet takes. */
  methods?: readonly string[];
  /** An offer asks for one of them: the payment begins so, unless something else is chosen. */
  askedFor?: readonly string[];
  /** For sales, which use the voucher up. */
  takesVoucher?: boolean;
  /** Tenders that were taken before without anybody learning what became of them: only the same may follow. */
  uncertain?: readonly Tender[];
  /** What the guest has handed over already, such as for something that was paid with a part of it. */
  inHand?: Tender;
  /** What the cashier has to know before taking it: stands where an error would, until something is pressed. */
  notice?: string;
  /** What speaks against taking it, for as long as that holds. */
  warning?: string;
  /** Leads on to the next guest while nobody knows whether a balance has paid; somebody finds out later. */
  onLeave?: () => Promise<void>;
  /** Asks whoever has to agree to this payment. Without them, nothing is taken. */
  onAgree?: () => Promise<boolean>;
  /** Rejects when nothing was taken; the sheet then stays open and says why. */
  onPay: (tenders: readonly Tender[], extras: PaymentExtras) => Promise<PaidResult>;
  /** Shows what was paid in a place of its own. The sheet then goes by itself. */
  onPaid?: (sale: PaidSale, labelOf: PaymentMethods['labelOf']) => void;
  /** The server has given it its number, perhaps long after. */
  onBooked?: (sale: PaidSale) => void;
}
