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
import { billName, sumToPay } from './due/SupplierBills';
import { usePayableBills } from './due/usePayableBills';
import { type DueExpense, dueMeant, linkOf, useRecurringDues } from './due/useRecurringDues';
import { MOVEMENT_KINDS } from './movementKinds';
import type { DrawerForm } from './openDrawerSheet';
import { useKeptAdvance } from './people/useKeptAdvance';
import { freshPurpose, type PurposeKind, purposeLabel, saveBlockedBy } from './purposes';
import { movementReason, reasonChoices } from './reasons';
import { useCashOutSettings } from './useCashOutSettings';
import { useExpenseCategories } from './useExpenseCategories';
import { useRecordMovement } from './useRecordMovement';

const payingOf = ({ id, supplierId }: PayableBill): MovementPurpose => ({
  kind: 'supplier_payment',
  supplier_invoice_id: id,
  supplier_id: supplierId,
});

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
  /** What somebody has typed themselves, and no bill or due has filled in. */
  const [byHand, setByHand] = useKept(opened, 'byHand', opened.byHand ?? '');
  /** Null while it is what has fallen due. */
  const [said, setTyped] = useKept<string | null>(
    opened,
    'typed',
    opened.bill ? sumToPay(opened.bill, byHand) : '',
  );
  const [note, setNote] = useKept(opened, 'note', '');
  const [chosenText, setChosenText] = useKept<string | undefined>(opened, 'chosen', undefined);
  const [saidPurpose, setPurpose] = useKept<MovementPurpose | undefined>(
    opened,
    'purpose',
    opened.bill && payingOf(opened.bill),
  );
  const isPayOut = type === 'pay_out';
  const dues = useRecurringDues(shift.outlet_id, isPayOut && settings.showsDues !== false);
  const [due, setDue] = useKept<DueExpense | null>(opened, 'due', null);
  const [bills, readBills] = usePayableBills(isPayOut);
  const [photo, setPhoto] = useKept<PickedImage | null>(opened, 'photo', null);
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'till.saveFailed' });

  const kind = MOVEMENT_KINDS[type];
  const choices = reasonChoices(type, presets ?? [], categories, t);
  // To the safe, where the shop has no reasons of its own.
  const onlyOne = type === 'drop' && presets && choices.length === 1 ? choices[0] : undefined;
  const chosen = choices.find(({ text }) => text === chosenText) ?? onlyOne;
  // Ice is an expense of its own kind, whoever buys it.
  const purpose: MovementPurpose | undefined = due
    ? { kind: 'expense', category_id: due.category_id }
    : (saidPurpose ?? chosen?.purpose);
  /** What is due or the chosen reason has said it. */
  const isCategoryKnown = due !== null || (!saidPurpose && purpose?.category_id !== undefined);
  const bill = [...bills, ...(opened.bill ? [opened.bill] : [])].find(
    ({ id }) => id === purpose?.supplier_invoice_id,
  );
  const keptAdvance = useKeptAdvance(opened, isPayOut ? purpose?.category_id : undefined, {
    minor: due?.amount_minor ?? 0,
    varies: due?.amount_varies,
    paid: said,
  });
  const typed = said ?? keptAdvance.leftToPay;
  const amount = type === 'no_sale' ? 0 : Number(typed);
  const meantAs = (categoryId: string | undefined) =>
    dueMeant(dues, { categoryId, isWages: keptAdvance.isWages, amountMinor: amount });
  const meant =
    meantAs(purpose?.kind === 'expense' ? purpose.category_id : undefined) ??
    (purpose && purpose === chosen?.purpose ? meantAs(chosen.dueAs) : null);
  const settled = due ?? meant;
  const reason = movementReason(
    note,
    due?.name ?? chosen?.text ?? (bill ? billName(bill) : purposeLabel(purpose, categories, t)),
  );
  const blocked = saveBlockedBy({
    type,
    purpose,
    categoryRequired: settings.categoryRequired,
    categoriesAvailable: categories.length > 0,
  });
  const missing =
    type !== 'no_sale' && amount <= 0
      ? 'till.amountInvalid'
      : blocked
        ? `pg.block.${blocked}`
        : reason === ''
          ? 'till.reasonRequired'
          : null;

  const { agree, record } = useRecordMovement(shift, type, settings);
  const { clientEventId } = opened;
  const movement = {
    clientEventId,
    amount,
    reason,
    // As it was called when somebody wrote down that it falls due.
    purpose: meant ? { kind: 'expense' as const, category_id: meant.category_id } : purpose,
    recurring: settled ? { template_id: settled.template_id, due_date: settled.due_date } : undefined,
  };
  const save = useOneAtATime(async () => {
    setError(missing && t(missing));
    if (missing) return;
    const approval = await agree(movement);
    if (approval === null) return;
    const keeps = await keptAdvance.agree();
    if (keeps === null) return;
    // Another till has paid it while the manager was asked, as the form says by now.
    if (due && !peekKept(opened, 'due')) return;
    await attempt(async () => {
      try {
        const recorded = await record(movement, approval);
        if (!recorded) return;
        const wages = { outletId: shift.outlet_id, actorUserId: staffId, approval: keeps };
        await keptAdvance.record({ ...wages, keptFrom: clientEventId });
        if (type === 'no_sale' || peekBoolPref('receipt.openDrawer', true)) {
          receiptActions.get().kickDrawer?.(clientEventId);
        }
        if (photo) void commitReceiptPhoto({ kind: 'till_movement', clientEventId }, photo);
        if (bill) void readBills();
        if (settled) void dropRecurringDue(shift.outlet_id, settled);
        if (settled && recorded.recurringLinkDropped) {
          const text = t('pg.due.paidElsewhere', { amount: fmtIDR(amount), name: settled.name });
          toast.show(text, { tone: 'warn', ms: 8000 });
        } else toast.show(t(kind.doneKey, { amount: fmtIDR(amount) }), { tone: 'success' });
        onDone();
      } catch (failure) {
        // Another outlet may have paid of the same bill.
        if (bill) void readBills();
        throw failure;
      }
    });
  });

  const enter = (digits: string) => {
    setTyped(digits);
    setByHand(digits);
  };

  /** What was filled in for it goes with it. */
  const letDueGo = () => {
    if (said === null) enter('');
    setDue(null);
  };

  const isDueGone = due !== null && !busy && !dues.some((each) => linkOf(each) === linkOf(due));
  const tellOfGoneDue = useEffectEvent(() => {
    setError(t('pg.due.justPaidTpl', { name: due!.name }));
    enter('');
    setDue(null);
  });
  useEffect(() => {
    if (isDueGone) tellOfGoneDue();
  }, [isDueGone]);

  const change =
    <T>(set: (value: T) => void) =>
    (value: T) => {
      setError(null);
      set(value);
    };

  return {
    kind,
    outletId: shift.outlet_id,
    typed,
    type: change((digits: string) => {
      // A scan puts back what was there before it.
      setTyped(digits === typed ? said : digits);
      setByHand(digits === typed ? byHand : digits);
    }),
    note,
    write: change(setNote),
    photo,
    setPhoto,
    choices,
    chosen,
    choose: change((text: string) => {
      letDueGo();
      setChosenText(text === chosenText ? undefined : text);
      setPurpose(undefined);
    }),
    keptAdvance,
    asksCategory: purpose?.kind === 'expense' && !isCategoryKnown && categories.length > 0,
    purpose,
    setPurpose: change((next: MovementPurpose) => {
      letDueGo();
      setPurpose(next);
    }),
    dues,
    due,
    meant,
    /** What is due, as long as nobody types another amount. */
    proposed: said === null ? amount : bill && Number(sumToPay(bill, byHand)),
    wasTyped: typed === byHand,
    payDue: change((next: DueExpense | null) => {
      setDue(next);
      setChosenText(undefined);
      setPurpose(undefined);
      if (next?.amount_minor) setTyped(null);
      else enter('');
    }),
    bills,
    payBill: change((chosen: PayableBill) => {
      setDue(null);
      setChosenText(undefined);
      setPurpose(payingOf(chosen));
      setTyped(sumToPay(chosen, byHand));
    }),
    pickPurpose: change((kind: PurposeKind) => {
      setChosenText(undefined);
      letDueGo();
      if (kind !== purpose?.kind) {
        // What was filled in for it goes with it.
        if (bill) setTyped(byHand);
        setPurpose(freshPurpose(kind));
      }
      // Cash that comes in needs no purpose.
      else if (type === 'pay_in') setPurpose(undefined);
    }),
    isReady: missing === null,
    error: problem,
    isBusy: busy,
    save,
  };
}

export type CashMovementForm = ReturnType<typeof useCashMovement>;
