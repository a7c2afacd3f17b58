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
import { useOutletsToRun } from '../../session/useOwnOutlets';
import { billName } from './due/SupplierBills';
import { usePayableBills } from './due/usePayableBills';
import { type DueExpense, useRecurringDues } from './due/useRecurringDues';
import {
  catatBiayaBlockedBy,
  type ExpenseSource,
  expenseDayChoices,
  legacyCategoryKey,
  paidAtFor,
} from './expenseRules';
import { amountOfBill, amountOfDue, amountWithout, typedAmount } from './filledAmount';
import type { DrawerForm } from './openDrawerSheet';
import { useExpenseCategories } from './useExpenseCategories';
import { useFilledAmount } from './useFilledAmount';

const EMPTY = {
  ...typedAmount(''),
  categoryId: undefined as string | undefined,
  /** The supplier's bill that it pays. */
  billId: undefined as string | undefined,
  /** What has fallen due and is paid with it. */
  due: null as DueExpense | null,
  note: '',
  daysBack: 0,
  source: 'cash_outside' as ExpenseSource,
  /** Whose cost somebody has said that it is. */
  outletId: undefined as string | undefined,
};
const BLOCKED_KEYS = { amount: 'expense.amountRequired', category: 'pg.block.category' };

const payingOf = (bill: PayableBill, byHand: string) => ({
  billId: bill.id,
  categoryId: undefined,
  due: null,
  ...amountOfBill(bill, byHand),
});

/** Money that the business spent elsewhere than from the drawer; `hereId` is the outlet where it is written down. */
export function useExpense(opened: DrawerForm, hereId: string, onDone: () => void) {
  const t = useT();
  const toast = useToast();
  const { staffId } = useSession().session;
  const categories = useExpenseCategories();
  const outlets = useOutlets();
  const toRun = useOutletsToRun();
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
  const change = (next: Partial<typeof fields>) => {
    setError(null);
    setFields((now) => ({ ...now, ...next }));
  };
  const { billId, daysBack, note, due } = fields;
  const categoryId = due ? due.category_id : fields.categoryId;
  const source = due ? (due.payment_source as ExpenseSource) : fields.source;
  const askedOutlets = toRun.length > 1 && !opened.bill ? toRun : [];
  const costOf = fields.outletId ?? hereId;
  // A bill is owed where it was written down, whoever the goods are for.
  const outletId = billId ? hereId : costOf;
  const outlet = outlets.find(({ id }) => id === outletId);
  const clock = outletClock(outlet);
  const mayPay = useCapMode('cash.pay_out') !== 'deny';
  const dues = useRecurringDues(costOf, mayPay && !opened.bill, 'elsewhere');
  const filled = useFilledAmount(opened, fields, { categoryId, dues, billId, bills }, change);
  const { amount, keptAdvance, bill, recurring } = filled;
  const blocked = catatBiayaBlockedBy({
    // Of somebody's wages nothing may be left, or nobody had thought of the advance when they were paid.
    amount: amount + keptAdvance.amountMinor,
    categoryId,
    billId,
    categoriesAvailable: categories.length > 0,
  });

  const saidOutlet = askedOutlets.length > 0 && outlet?.name;

  const save = async () => {
    if (blocked) return setError(t(BLOCKED_KEYS[blocked]));
    const paidAt = paidAtFor(daysBack, clock);
    const approval = await keptAdvance.agree();
    if (approval === null) return;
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
            recurring,
          });
        // Without any money, what was kept back is all that settles what was due.
        const wages = { outletId, actorUserId: staffId, paidAt, approval };
        await keptAdvance.record({ ...wages, ...(amount > 0 ? { keptFrom: clientEventId } : { recurring }) });
        if (recurring) void dropRecurringDue(outletId, recurring);
        const written = amount > 0 ? clientEventId : keptAdvance.kept!.clientEventId;
        if (photo) void commitReceiptPhoto({ kind: 'expense', clientEventId: written }, photo);
        const saved = billId ? 'supplierBill.paidTpl' : 'expense.savedTpl';
        const text = t(saved, { amount: fmtIDR(amount || keptAdvance.amountMinor) });
        toast.show([text, saidOutlet].filter(Boolean).join(' · '), { tone: 'success' });
        onDone();
      } finally {
        // For whoever looks at them next.
        if (billId) void readBills();
      }
    });
  };

  /** What was filled in for a bill or a due goes with it. */
  const letGo = { ...amountWithout(fields), billId: undefined, due: null };
  return {
    ...filled,
    fields: { ...fields, categoryId, source },
    /** Where there are several and nobody is asked, whose cost it will be. */
    outletName: outlets.length > 1 && !saidOutlet ? outlet?.name : undefined,
    /** Empty where nobody has to say it. */
    askedOutlets,
    /** Of these, as the button says it. */
    saidOutlet,
    outletId,
    pickOutlet: (next: string) => next !== outletId && change({ ...letGo, outletId: next }),
    change,
    payFrom: (next: ExpenseSource) => change({ source: next, due: due && { ...due, payment_source: next } }),
    noteWithPhoto: { note, onWrite: (note: string) => change({ note }), photo, onPhoto: setPhoto },
    categories,
    pickCategory: (next: string) => next !== categoryId && change({ ...letGo, categoryId: next }),
    bills,
    payDue: (next: DueExpense | null) =>
      change({ ...amountOfDue(next, fields), due: next, billId: undefined }),
    payBill: (chosen: PayableBill) => change(payingOf(chosen, fields.byHand)),
    days: expenseDayChoices(clock),
    isReady: blocked === null,
    error: problem,
    isBusy: busy,
    save,
  };
}
