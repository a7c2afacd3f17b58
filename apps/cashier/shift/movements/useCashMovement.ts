/*
 * Runs the form for one movement of cash, or for opening the drawer without a sale. What is
 * entered sits in one kept object that `change` updates; purpose, amount, reason and what still
 * blocks saving are derived from it at every render. Picking a due, a bill or a reason clears the
 * other choices, so that one source decides what the cash is booked as. `save` gets the approvals
 * first, records the movement, then what is kept back of wages, and after that sees to drawer,
 * photo, lists and toast.
 */
import type { MovementPurpose, TillMovementType } from '@meradin/wire/shift/tillMovements';
import { useEffect, useEffectEvent } from 'react';
import { useReasonPresets } from '../../api/outlet/reasonPresets';
import { peekBoolPref } from '../../api/outlet/settingsPrefs';
import { commitReceiptPhoto } from '../../api/payment/commitReceiptPhoto';
import { dropRecurringDue } from '../../api/shift/recurringDue';
import type { Shift } from '../../api/shift/shifts';
import type { PayableBill } from '../../api/stock/payableBills';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useAttempt } from '../../kit/load/useAttempt';
import type { PickedImage } from '../../kit/media/pickedImage';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { peekKept, useKept } from '../../payment/useKept';
import { useSession } from '../../session/SessionContext';
import { billName } from './due/SupplierBills';
import { usePayableBills } from './due/usePayableBills';
import { type DueExpense, linkOf, useRecurringDues } from './due/useRecurringDues';
import { amountOfBill, amountOfDue, amountWithout, type FilledAmount, typedAmount } from './filledAmount';
import { MOVEMENT_KINDS } from './movementKinds';
import type { DrawerForm } from './openDrawerSheet';
import { expenseOf, freshPurpose, type PurposeKind, purposeLabel, saveBlockedBy } from './purposes';
import { movementReason, type ReasonChoice, reasonChoices } from './reasons';
import { useCashOutSettings } from './useCashOutSettings';
import { useExpenseCategories } from './useExpenseCategories';
import { useFilledAmount } from './useFilledAmount';
import { useRecordMovement } from './useRecordMovement';

/** What somebody has entered. */
interface Entered extends FilledAmount {
  note: string;
  /** Of the usual reasons. */
  chosenText: string | undefined;
  /**
   * Picked by hand or set by a bill; undefined while a due or a usual reason decides.
   */
  purpose: MovementPurpose | undefined;
  /** What has fallen due and is paid with it. */
  due: DueExpense | null;
}

/**
 * Spread before a new choice, so that nothing of the former one outlives it.
 */
const NOTHING_SAID = { chosenText: undefined, purpose: undefined, due: null };

const payingOf = (bill: PayableBill, byHand: string) => ({
  ...NOTHING_SAID,
  ...amountOfBill(bill, byHand),
  purpose: { kind: 'supplier_payment' as const, supplier_invoice_id: bill.id, supplier_id: bill.supplierId },
});

/** What the cash is booked as: what is due says it, or whoever picks it, or else the usual reason. */
function meaningOf({ due, purpose }: Entered, reason: ReasonChoice | undefined) {
  // The order decides: a due wins over a picked purpose, and that over the reason. With a due the
  // category is fixed, so it is not asked.
  if (due) return { purpose: expenseOf(due.category_id), asksCategory: false };
  // An expense picked by hand keeps the question for its category, even once one is chosen, so
  // that it can still be changed.
  if (purpose) return { purpose, asksCategory: purpose.kind === 'expense' };
  // Ice is an expense of its own kind, whoever buys it.
  return { ...reason, asksCategory: reason?.purpose !== undefined && !reason.purpose.category_id };
}

/** One movement of cash, from the first key to the open drawer. */
export function useCashMovement(
  opened: DrawerForm,
  type: TillMovementType,
  shift: Shift,
  onDone: () => void,
) {
  const t = useT();
  const toast = useToast();
  const { staffId } = useSession().session;
  const settings = useCashOutSettings(shift.outlet_id);
  const categories = useExpenseCategories();
  const presets = useReasonPresets(type === 'no_sale' ? null : type);
  const isPayOut = type === 'pay_out';
  // Only a plain false hides the dues; a setting that is undefined counts as on.
  const dues = useRecurringDues(shift.outlet_id, isPayOut && settings.showsDues !== false);
  const [bills, readBills] = usePayableBills(isPayOut);
  const [photo, setPhoto] = useKept<PickedImage | null>(opened, 'photo', null);
  const [entered, setEntered] = useKept<Entered>(opened, 'entered', {
    note: '',
    ...NOTHING_SAID,
    ...(opened.bill ? payingOf(opened.bill, opened.byHand ?? '') : typedAmount('')),
  });
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'till.saveFailed' });
  const change = (next: Partial<Entered>) => {
    setError(null);
    // Merged into the latest state and not into this render's `entered`, so two changes in a row
    // do not undo each other.
    setEntered((now) => ({ ...now, ...next }));
  };

  const { note, chosenText, due } = entered;
  const reasons = reasonChoices(type, presets ?? [], categories, t);
  // To the safe, where the shop has no reasons of its own.
  const onlyOne = type === 'drop' && presets && reasons.length === 1 ? reasons[0] : undefined;
  const chosen = reasons.find(({ text }) => text === chosenText) ?? onlyOne;
  const { purpose, dueAs, asksCategory } = meaningOf(entered, chosen);
  const categoryId = isPayOut ? purpose?.category_id : undefined;
  // The bill hangs on the purpose alone: once another purpose replaces it, no bill is being paid
  // any more.
  const billId = purpose?.supplier_invoice_id;
  const filled = useFilledAmount(opened, entered, { categoryId, dueAs, dues, billId, bills }, change);
  const { amount, keptAdvance, bill, settled } = filled;

  const { clientEventId } = opened;
  // The id comes with the opened form, so a second try after a failure carries the same one. Where
  // a reason has to be found for the note, the due's name comes first, then the chosen reason, the
  // bill and the label of the purpose.
  const movement = {
    clientEventId,
    amount,
    reason: movementReason(
      note,
      due?.name ?? chosen?.text ?? (bill ? billName(bill) : purposeLabel(purpose, categories, t)),
    ),
    // As it was called when somebody wrote down that it falls due.
    purpose: settled ? expenseOf(settled.category_id) : purpose,
    recurring: filled.recurring,
  };

  const blocked = saveBlockedBy({
    type,
    purpose,
    categoryRequired: settings.categoryRequired,
    categoriesAvailable: categories.length > 0,
  });
  // Names the first thing that is missing, amount before purpose before reason: a pay-out of 0
  // without a category complains of the amount. Opening without a sale needs no amount.
  const missing =
    type !== 'no_sale' && amount <= 0
      ? 'till.amountInvalid'
      : blocked
        ? `pg.block.${blocked}`
        : movement.reason === ''
          ? 'till.reasonRequired'
          : null;

  const { agree, record } = useRecordMovement(shift, type, settings);
  const save = useOneAtATime(async () => {
    // Also clears an old message when nothing is missing.
    setError(missing && t(missing));
    if (missing) return;
    // Both approvals are asked for before anything is written, so a null from either ends the save
    // with nothing recorded.
    const approval = await agree(movement);
    if (approval === null) return;
    const keeps = await keptAdvance.agree();
    if (keeps === null) return;
    // Another till has paid it while the manager was asked, as the form says by now.
    if (due && !peekKept<Entered>(opened, 'entered')?.due) return;
    await attempt(async () => {
      try {
        // Comes before the kept wages, which refer to this movement by `keptFrom`. Without a
        // result the form stays open and nothing further happens.
        const recorded = await record(movement, approval);
        if (!recorded) return;
        const wages = { outletId: shift.outlet_id, actorUserId: staffId, approval: keeps };
        await keptAdvance.record({ ...wages, keptFrom: clientEventId });
        // Without a sale the drawer is opened whatever the preference says, since that is all the
        // movement is for.
        if (type === 'no_sale' || peekBoolPref('receipt.openDrawer', true)) {
          receiptActions.get().kickDrawer?.(clientEventId);
        }
        // The photo and the lists are not waited for, so they do not hold up the toast or the
        // closing of the form.
        if (photo) void commitReceiptPhoto({ kind: 'till_movement', clientEventId }, photo);
        if (bill) void readBills();
        if (settled) void dropRecurringDue(shift.outlet_id, settled);
        // The cash is recorded, but no longer as payment of this due, so a warning that stays for
        // 8 seconds takes the place of the usual success.
        if (settled && recorded.recurringLinkDropped) {
          const text = t('pg.due.paidElsewhere', { amount: fmtIDR(amount), name: settled.name });
          toast.show(text, { tone: 'warn', ms: 8000 });
        } else toast.show(t(MOVEMENT_KINDS[type].doneKey, { amount: fmtIDR(amount) }), { tone: 'success' });
        onDone();
      } catch (failure) {
        // Another outlet may have paid of the same bill.
        if (bill) void readBills();
        // Passed on, or `attempt` would take the failed save for a finished one.
        throw failure;
      }
    });
  });

  // Compared by link, as a reloaded list may hold new objects for the same due. It stays false
  // while a save is busy, because the save itself drops the due it has paid.
  const isDueGone = due !== null && !busy && !dues.some((each) => linkOf(each) === linkOf(due));
  const tellOfGoneDue = useEffectEvent(() => {
    change({ ...typedAmount(''), due: null });
    // Has to follow `change`, which clears the error. `due` is still the one of this render here,
    // so its name can be read.
    setError(t('pg.due.justPaidTpl', { name: due!.name }));
  });
  useEffect(() => {
    if (isDueGone) tellOfGoneDue();
  }, [isDueGone]);

  return {
    ...filled,
    outletId: shift.outlet_id,
    payDue: (next: DueExpense | null) =>
      change({ ...NOTHING_SAID, ...amountOfDue(next, entered), due: next }),
    noteWithPhoto: {
      note,
      onWrite: (note: string) => change({ note }),
      photo,
      onPhoto: isPayOut ? setPhoto : undefined,
    },
    reasons,
    chosen,
    // Choosing the same reason again takes it back.
    choose: (text: string) =>
      change({
        ...amountWithout(entered),
        ...NOTHING_SAID,
        chosenText: text === chosenText ? undefined : text,
      }),
    purpose,
    asksCategory: asksCategory && categories.length > 0,
    // The chosen reason is kept: its text still serves for the movement, while the picked purpose
    // wins in `meaningOf`.
    setPurpose: (next: MovementPurpose) => change({ ...amountWithout(entered), due: null, purpose: next }),
    // Pressing the current kind again keeps what was picked by hand, such as its category. A
    // purpose that came from a reason or a due is not in `entered`, so the same press clears it.
    pickPurpose: (kind: PurposeKind) => {
      const isOther = kind !== purpose?.kind;
      // Cash that comes in needs no purpose.
      const same = type === 'pay_in' ? undefined : entered.purpose;
      // The amount of a bill is kept only when its own kind is pressed again.
      change({
        ...(isOther || !bill ? amountWithout(entered) : {}),
        ...NOTHING_SAID,
        purpose: isOther ? freshPurpose(kind) : same,
      });
    },
    bills,
    payBill: (chosen: PayableBill) => change(payingOf(chosen, entered.byHand)),
    isReady: missing === null,
    error: problem,
    isBusy: busy,
    save,
  };
}

export type CashMovementForm = ReturnType<typeof useCashMovement>;
