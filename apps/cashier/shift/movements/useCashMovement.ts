import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { dropNeedsManager, droppedAlone } from '@meradin/domain/shift/cashOut';
import type { MovementPurpose, TillMovementType } from '@meradin/wire/shift/tillMovements';
import { useEffect, useEffectEvent } from 'react';
import { apiErrorCode } from '../../api/http/errors';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import { useReasonPresets } from '../../api/outlet/reasonPresets';
import { peekBoolPref } from '../../api/outlet/settingsPrefs';
import { commitReceiptPhoto } from '../../api/payment/commitReceiptPhoto';
import { refreshCashOutSettingsCache } from '../../api/shift/cashOutSettings';
import { recordTillMovementOrQueue } from '../../api/shift/recordTillMovement';
import { dropRecurringDue } from '../../api/shift/recurringDue';
import type { Shift } from '../../api/shift/shifts';
import { getCachedTillMovements, refreshTillMovements } from '../../api/shift/tillMovements';
import type { PayableBill } from '../../api/stock/payableBills';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useAttempt } from '../../kit/load/useAttempt';
import type { PickedImage } from '../../kit/media/pickedImage';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { useKept } from '../../payment/useKept';
import { askManager } from '../../session/approval/askManager';
import type { ManagerApproval } from '../../session/approval/useManagerPin';
import { useCapMode, useRights } from '../../session/permissions/useCan';
import { useSession } from '../../session/SessionContext';
import { billName } from './due/SupplierBills';
import { usePayableBills } from './due/usePayableBills';
import { type DueExpense, linkOf, useRecurringDues } from './due/useRecurringDues';
import { MOVEMENT_KINDS } from './movementKinds';
import type { DrawerForm } from './openDrawerSheet';
import { payOutNeedsPin } from './payOutNeedsPin';
import { useKeptAdvance } from './people/useKeptAdvance';
import { freshPurpose, type PurposeKind, purposeLabel, saveBlockedBy } from './purposes';
import { movementReason, reasonChoices } from './reasons';
import { useCashOutSettings } from './useCashOutSettings';
import { useExpenseCategories } from './useExpenseCategories';
import { useTillMovements } from './useTillMovements';

/** Whose word is needed for it; without a name, any manager's. */
const CAPABILITIES: Partial<Record<TillMovementType, CapabilityKey>> = {
  pay_out: 'cash.pay_out',
  no_sale: 'cash.drawer.open_no_sale',
};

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
  const can = useRights();
  const noSaleMode = useCapMode('cash.drawer.open_no_sale');
  const settings = useCashOutSettings(shift.outlet_id);
  const categories = useExpenseCategories();
  const presets = useReasonPresets(type === 'no_sale' ? null : type) ?? [];
  const { clientEventId } = opened;
  const [typed, setTyped] = useKept(opened, 'typed', opened.bill ? String(opened.bill.leftMinor) : '');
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
  const moved = useTillMovements(shift.id) ?? [];
  const [photo, setPhoto] = useKept<PickedImage | null>(opened, 'photo', null);
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'till.saveFailed' });

  const kind = MOVEMENT_KINDS[type];
  const choices = reasonChoices(type, presets, categories, t);
  const chosen = choices.find(({ text }) => text === chosenText);
  // Ice is an expense of its own kind, whoever buys it.
  const purpose: MovementPurpose | undefined = due
    ? { kind: 'expense', category_id: due.category_id }
    : (saidPurpose ?? chosen?.purpose);
  /** What is due or the chosen reason has said it. */
  const isCategoryKnown = due !== null || (!saidPurpose && purpose?.category_id !== undefined);
  const bill = [...bills, ...(opened.bill ? [opened.bill] : [])].find(
    ({ id }) => id === purpose?.supplier_invoice_id,
  );
  const amount = type === 'no_sale' ? 0 : Number(typed);
  const keptAdvance = useKeptAdvance(opened, isPayOut ? purpose?.category_id : undefined);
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

  const settlesAdvance = purpose?.kind === 'staff_advance_repayment';
  const capability = settlesAdvance ? 'staff.advance.settle' : CAPABILITIES[type];

  function needsManager(): boolean {
    if (type === 'drop') return dropNeedsManager(amount, moved);
    if (type === 'no_sale') return noSaleMode === 'approval';
    if (type === 'pay_in') return settlesAdvance && !can('staff.advance.settle');
    return payOutNeedsPin({
      purposeKind: purpose?.kind,
      amount,
      thresholdMinor: settings.pinThresholdMinor,
      holdsPayOut: can('cash.pay_out'),
      holdsExpenseCreate: can('sales.payment.take'),
      offline: isOfflineConfirmed(),
    });
  }

  const ask = (soFar: typeof moved = moved) => {
    const before = droppedAlone(soFar);
    const what = type === 'no_sale' ? reason : `${fmtIDR(amount)} · ${reason}`;
    return askManager({
      title: t(kind.titleKey),
      subtitle: what,
      // Whoever moved as much alone an hour ago wonders why.
      ...(type === 'drop' && before > 0 && { lead: t('till.droppedAloneTpl', { amount: fmtIDR(before) }) }),
      capability,
      endsWithPin: true,
    });
  };

  let wasPaidBefore = false;
  /** False when a manager was needed and none agreed. */
  async function record(approval?: ManagerApproval): Promise<boolean> {
    const movement = {
      clientEventId,
      shiftId: shift.id,
      type,
      amount,
      reason,
      actorUserId: staffId,
      purpose,
      recurring: due ? { template_id: due.template_id, due_date: due.due_date } : undefined,
    };
    try {
      const { recurringLinkDropped } = await recordTillMovementOrQueue({ ...movement, approval });
      wasPaidBefore = recurringLinkDropped;
      return true;
    } catch (failure) {
      const wantsManager = capability
        ? apiErrorCode(failure) === 'capability_denied'
        : apiErrorCode(failure) === 'manager_override_required';
      if (approval || !wantsManager) throw failure;
      // The rules have changed since this till read them, or another one has moved cash as well.
      void refreshCashOutSettingsCache(shift.outlet_id);
      await refreshTillMovements(shift.id).catch(() => undefined);
      const given = await ask(getCachedTillMovements(shift.id) ?? moved);
      return given ? record(given) : false;
    }
  }

  const save = useOneAtATime(async () => {
    setError(missing && t(missing));
    if (missing) return;
    const approval = needsManager() ? await ask() : undefined;
    if (approval === null) return;
    const keeps = await keptAdvance.agree();
    if (keeps === null) return;
    await attempt(async () => {
      try {
        if (!(await record(approval))) return;
        await keptAdvance.record({ outletId: shift.outlet_id, actorUserId: staffId, approval: keeps });
        if (type === 'no_sale' || peekBoolPref('receipt.openDrawer', true)) {
          receiptActions.get().kickDrawer?.(clientEventId);
        }
        if (photo) void commitReceiptPhoto({ kind: 'till_movement', clientEventId }, photo);
        if (bill) void readBills();
        if (due) void dropRecurringDue(shift.outlet_id, due);
        if (due && wasPaidBefore) {
          const text = t('pg.due.paidElsewhere', { amount: fmtIDR(amount), name: due.name });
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

  /** Its amount goes with it. */
  const letDueGo = () => {
    if (due) setTyped('');
    setDue(null);
  };

  const isDueGone = due !== null && !busy && !dues.some((each) => linkOf(each) === linkOf(due));
  const tellOfGoneDue = useEffectEvent(() => {
    setError(t('pg.due.justPaidTpl', { name: due!.name }));
    letDueGo();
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
    typed,
    type: change(setTyped),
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
    categories,
    asksCategory: purpose?.kind === 'expense' && !isCategoryKnown && categories.length > 0,
    purpose,
    setPurpose: change((next: MovementPurpose) => {
      letDueGo();
      setPurpose(next);
    }),
    dues,
    due,
    /** What is due, as long as nobody types another amount. */
    proposed: due?.amount_minor ?? bill?.leftMinor,
    payDue: change((next: DueExpense | null) => {
      setDue(next);
      setChosenText(undefined);
      setPurpose(undefined);
      setTyped(next?.amount_minor ? String(next.amount_minor) : '');
    }),
    bills,
    payBill: change((chosen: PayableBill) => {
      setPurpose(payingOf(chosen));
      setTyped(String(chosen.leftMinor));
    }),
    pickPurpose: change((kind: PurposeKind) => {
      setChosenText(undefined);
      letDueGo();
      if (kind !== purpose?.kind) setPurpose(freshPurpose(kind));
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
