import { outletClock } from '@meradin/domain/schedule/businessDay';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { commitReceiptPhoto } from '../../api/payment/commitReceiptPhoto';
import { recordExpense } from '../../api/shift/recordExpense';
import { dropRecurringDue } from '../../api/shift/recurringDue';
import type { PayableBill } from '../../api/stock/payableBills';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import type { PickedImage } from '../../kit/media/pickedImage';
import { useToast } from '../../kit/toast/useToast';
import { useKept } from '../../payment/useKept';
import { useCapMode } from '../../session/permissions/useCan';
import { useSession } from '../../session/SessionContext';
import { billName, sumToPay } from './due/SupplierBills';
import { usePayableBills } from './due/usePayableBills';
import { type DueExpense, dueMeant, useRecurringDues } from './due/useRecurringDues';
import {
  catatBiayaBlockedBy,
  type ExpenseSource,
  expenseDayChoices,
  legacyCategoryKey,
  paidAtFor,
} from './expenseRules';
import type { DrawerForm } from './openDrawerSheet';
import { useKeptAdvance } from './people/useKeptAdvance';
import { useExpenseCategories } from './useExpenseCategories';

const EMPTY = {
  typed: '',
  /** What somebody has typed themselves, and no bill or due has filled in. */
  byHand: '',
  categoryId: undefined as string | undefined,
  /** The supplier's bill that it pays. */
  billId: undefined as string | undefined,
  /** What has fallen due and is paid with it. */
  due: null as DueExpense | null,
  note: '',
  daysBack: 0,
  source: 'cash_outside' as ExpenseSource,
};
const BLOCKED_KEYS = { amount: 'expense.amountRequired', category: 'pg.block.category' };

const payingOf = (bill: PayableBill, byHand: string) => ({
  billId: bill.id,
  categoryId: undefined,
  due: null,
  typed: sumToPay(bill, byHand),
});

/** Money that the business spent elsewhere than from the drawer. */
export function useExpense(opened: DrawerForm, outletId: string, onDone: () => void) {
  const t = useT();
  const toast = useToast();
  const { staffId } = useSession().session;
  const categories = useExpenseCategories();
  const outlets = useOutlets();
  const outlet = outlets.find(({ id }) => id === outletId);
  const clock = outletClock(outlet);
  const { clientEventId } = opened;
  const [bills, readBills] = usePayableBills(true);
  const [fields, setFields] = useKept(
    opened,
    'fields',
    opened.bill || opened.isForGoods
      ? {
          ...EMPTY,
          ...(opened.bill
            ? payingOf(opened.bill, '')
            : { categoryId: categories.find(({ key }) => key === 'bahan')?.id }),
          source: 'bank' as ExpenseSource,
        }
      : EMPTY,
  );
  const [photo, setPhoto] = useKept<PickedImage | null>(opened, 'photo', null);
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'expense.saveFailed' });
  const { categoryId, billId, source, daysBack, note, due } = fields;
  const mayPay = useCapMode('cash.pay_out') !== 'deny';
  const dues = useRecurringDues(outletId, mayPay && !opened.bill, 'elsewhere');
  const bill =
    bills.find(({ id }) => id === billId) ?? (billId === opened.bill?.id ? opened.bill : undefined);
  const amount = Number(fields.typed);
  const keptAdvance = useKeptAdvance(opened, categoryId);
  const meant = dueMeant(dues, { categoryId, isWages: keptAdvance.isWages, amountMinor: amount });
  const blocked = catatBiayaBlockedBy({
    // Of somebody's wages nothing may be left, or nobody had thought of the advance when they were paid.
    amount: amount + keptAdvance.amountMinor,
    categoryId,
    billId,
    categoriesAvailable: categories.length > 0,
  });

  const save = async () => {
    if (blocked) return setError(t(BLOCKED_KEYS[blocked]));
    const paidAt = paidAtFor(daysBack, clock);
    const approval = await keptAdvance.agree();
    if (approval === null) return;
    const paid = due ?? meant;
    const settled = paid && { recurring: { template_id: paid.template_id, due_date: paid.due_date } };
    await attempt(async () => {
      try {
        if (amount > 0)
          await recordExpense({
            clientEventId,
            outletId,
            actorUserId: staffId,
            category: legacyCategoryKey(categories.find(({ id }) => id === categoryId)),
            categoryId,
            supplierInvoiceId: billId,
            amountMinor: amount,
            note: note.trim() || (bill ? billName(bill) : (due?.name ?? '')),
            paymentSource: source,
            paidAt,
            ...settled,
          });
        // Without any money, what was kept back is all that settles what was due.
        const wages = { outletId, actorUserId: staffId, paidAt, approval };
        await keptAdvance.record({ ...wages, ...(amount > 0 ? { keptFrom: clientEventId } : settled) });
        if (paid) void dropRecurringDue(outletId, paid);
        const written = amount > 0 ? clientEventId : keptAdvance.kept!.clientEventId;
        if (photo) void commitReceiptPhoto({ kind: 'expense', clientEventId: written }, photo);
        const saved = billId ? 'supplierBill.paidTpl' : 'expense.savedTpl';
        toast.show(t(saved, { amount: fmtIDR(amount || keptAdvance.amountMinor) }), { tone: 'success' });
        onDone();
      } finally {
        // For whoever looks at them next.
        if (billId) void readBills();
      }
    });
  };

  return {
    fields,
    /** Where there are several, whose cost it will be. */
    outletName: outlets.length > 1 ? outlet?.name : undefined,
    bill,
    keptAdvance,
    change: (next: Partial<typeof fields>) => {
      setError(null);
      setFields({ ...fields, ...next });
    },
    photo,
    setPhoto,
    categories,
    bills,
    proposed: due?.amount_minor ?? (bill && Number(sumToPay(bill, fields.byHand))),
    dues,
    meant,
    payDue: (next: DueExpense | null) => {
      setError(null);
      const filled = next && {
        typed: String(next.amount_minor || ''),
        categoryId: next.category_id,
        source: next.payment_source as ExpenseSource,
      };
      const byHand = next?.amount_minor ? fields.byHand : '';
      setFields({ ...fields, typed: '', ...filled, byHand, due: next, billId: undefined });
    },
    payBill: (chosen: PayableBill) => {
      setError(null);
      setFields({ ...fields, ...payingOf(chosen, fields.byHand) });
    },
    days: expenseDayChoices(clock),
    isReady: blocked === null,
    error: problem,
    isBusy: busy,
    save,
  };
}
