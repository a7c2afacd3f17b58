/*
 * Leads a person through the close of a shift: `phase` is the screen of the sheet and `question`
 * the dialog above it. `begin`, `toCount` and `afterCount` move on through the bills, the drawer
 * and the other money until `askToConfirm` shows the figures. `confirmed` then asks for a manager
 * or calls `send`, which ends in the summary or in `refused`. `askToConfirm` has to come before
 * any send, because it fills `noncashSeen`, which goes along as what the person saw.
 */
import { closeNeedsManager } from '@meradin/domain/shift/drawerCount';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { apiErrorCode } from '../../api/http/errors';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { CloseShiftError } from '../../api/shift/closeShift';
import { fetchXReport, type XReport } from '../../api/shift/shiftReports';
import { peekPriorShift, refreshPriorShift, type Shift } from '../../api/shift/shifts';
import { holdPaymentWhile } from '../../api/write/paymentInProgress';
import { useTabAmountDue } from '../../bills/useTabAmountDue';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { secureUuidV4 } from '../../platform/random';
import { useCan, useCapMode } from '../../session/permissions/useCan';
import { useHoldCloseSummary } from '../ShiftContext';
import { getShiftGate, leaveShift } from '../shiftGate';
import { billName, billsGoingOn, type DecidedBill } from './bills/openBills';
import { useOpenBills } from './bills/useOpenBills';
import { type ConfirmRow, closeConfirmRows } from './closeConfirmRows';
import { closeRefusalMessage } from './closeRefusal';
import { recountApprovals } from './count/storedCount';
import { endCloseShift } from './isClosingShift';
import { type ClosedSummary, rememberClosed, settleShift } from './rememberClosed';
import { type CloseApproval, type CountedShift, sendClose } from './sendClose';
import { useCountedMoney } from './useCountedMoney';

/**
 * The summary brings its own data along, while the other phases read theirs from the hook's state.
 */
export type ClosePhase =
  | { kind: 'preview' | 'tabs' | 'count' | 'noncash' | 'submitting' }
  | ({ kind: 'summary'; carriedBills: DecidedBill[] } & ClosedSummary);

/**
 * `carry` and `forceVoid` hold bill ids and become part of the count that is sent. `voidedBills`
 * is not sent, just handed on through `choices`.
 */
export interface BillChoices {
  carry: string[];
  forceVoid: string[];
  voidedBills: DecidedBill[];
}
const NO_BILLS: BillChoices = { carry: [], forceVoid: [], voidedBills: [] };

/** What the open dialog above the sheet asks. */
type Question =
  | { kind: 'confirm'; rows: ConfirmRow[]; expected: number }
  | { kind: 'manager'; error: string | null }
  | { kind: 'recount' };

export interface Closer {
  staffId: string;
  staffName: string;
}

/** Ends a shift: its open bills, the drawer, the other money, a manager where one is needed, and the report. */
export function useCloseShift(shift: Shift, closer: Closer, isPhone: boolean) {
  const t = useT();
  const { labelOf } = usePaymentMethods();
  const money = useCountedMoney(shift);
  const { running, drawer, isBlind, isSkipped, countedCash, asksNoncash, float } = money;
  const mayVoid = useCan('sales.void.open');
  // In this mode a manager is asked for even when the drawer agrees to the last coin.
  const needsWord = useCapMode('shift.close') === 'approval';
  const bills = useOpenBills(shift.outlet_id);
  const dueOf = useTabAmountDue();
  const [phase, setPhase] = useState<ClosePhase>({ kind: 'preview' });
  const [question, ask] = useState<Question | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [choices, setChoices] = useState(NO_BILLS);
  const [notes, setNotes] = useState('');
  const [isEndOfDay, setEndOfDay] = useState(false);
  // Maps the JSON of a count to its event id. As a ref it outlives renders and refusals without
  // causing a render.
  const eventIds = useRef(new Map<string, string>());
  /** What the last question has shown as recorded, also while a manager types their PIN after it. */
  const noncashSeen = useRef<Record<string, number>>({});
  /** It is being closed from here. */
  const isOurs = phase.kind === 'submitting' || phase.kind === 'summary';
  // The server may end it as forgotten while somebody counts, and takes their count all the same.
  useHoldCloseSummary(true);

  const { report } = running;
  /** There it would only repeat the screen before, or hide everything. */
  const skipsPreview = (isPhone || isBlind) && !isSkipped;

  // Dropping the error here keeps a refusal from following the person to the next screen.
  const go = (kind: 'preview' | 'tabs' | 'count' | 'noncash') => {
    setError(null);
    setPhase({ kind });
  };

  // A skipped drawer leaves out the count: with other money to check the next screen is `noncash`,
  // without it the question comes at once. `choices` is read on a later press, when this update
  // has rendered.
  function toCount(decided: BillChoices): void {
    setChoices(decided);
    if (!isSkipped) go('count');
    else if (asksNoncash) go('noncash');
    else askToConfirm();
  }

  // Needs the report, since with no bills, a skipped drawer and no other money this leads straight
  // to `askToConfirm`, which reads it unguarded.
  function begin(): void {
    if (!report) return;
    if (bills.tabs?.length) go('tabs');
    else toCount(NO_BILLS);
  }

  // Does nothing while the count is missing, an empty drawer is unconfirmed or the sum is too
  // large, so `drawer.finish` runs just for a count that may go on.
  function afterCount(): void {
    if (!report || money.needsCount || money.isTooMuch) return;
    drawer.finish();
    if (asksNoncash) go('noncash');
    else askToConfirm();
  }

  /** With `changed`, the figures that came instead of those that the person had seen. */
  function askToConfirm(changed?: XReport): void {
    // The figures handed in go first, because the running report in this render may still hold the
    // old ones.
    const by = changed ?? report!;
    const { expected_cash: expected } = by;
    // Cash and the other rows come from the same report, so the question never mixes two readings.
    const others = money.rowsBy(by);
    noncashSeen.current = Object.fromEntries(others.map(({ method, recorded }) => [method, recorded]));
    const rows = closeConfirmRows(
      {
        cash: isSkipped ? undefined : { counted: countedCash, expected },
        hasChanged: changed !== undefined,
        others: others.map(({ method, recorded, counted }) => ({
          method,
          label: labelOf(method),
          counted,
          expected: recorded,
        })),
      },
      t,
    );
    // `expected` is kept with the question so that `confirmed` can tell whether the report has
    // moved on since.
    ask({ kind: 'confirm', rows, expected });
  }

  // The fields keep a fixed order, which `eventIdOf` needs for equal counts to give equal JSON.
  // Approvals of a recount follow the typed notes, one to a line; blank notes without approvals
  // become undefined.
  const countedShift = (): CountedShift => ({
    shiftId: shift.id,
    closedByUserId: closer.staffId,
    ...money.counted,
    notes: [notes.trim(), ...recountApprovals(shift.id)].filter(Boolean).join('\n') || undefined,
    isEndOfDay,
    voidTabIds: choices.forceVoid,
    carryTabIds: choices.carry,
  });

  /** Two sends of one count have one id, also when a manager agreed in between. */
  function eventIdOf(counted: CountedShift): string {
    // Any change to the count, even in the notes, makes a new key and so a new id. Going back to
    // an earlier count finds its earlier id again. The approval is not part of the key.
    const key = JSON.stringify(counted);
    const id = eventIds.current.get(key) ?? secureUuidV4();
    eventIds.current.set(key, id);
    return id;
  }

  /** Its result stands beside the count. */
  const mendAtLast = float.offer && {
    text: float.offer.text,
    // The open question shows rows from before the mend, so it is closed first and has to be asked
    // again after the count.
    accept: () => {
      ask(null);
      go('count');
      void float.offer?.accept();
    },
  };

  function confirmed(): void {
    // The report goes on while the question stands there.
    if (question?.kind === 'confirm' && question.expected !== report!.expected_cash) {
      // Asked at 500 000 with the report now at 520 000, the person gets a fresh question by the
      // new figure and nothing is sent.
      askToConfirm(report!);
      return;
    }
    ask(null);
    // Negative when cash is short: 480 000 counted against 500 000 expected gives -20 000.
    const variance = countedCash - report!.expected_cash;
    // A skipped drawer counts as 0, which would look like the whole expected sum missing, so it is
    // left out of this check.
    const isFarOff = !isSkipped && closeNeedsManager(variance, report!.variance_threshold_minor);
    // One reason is enough: a large difference, a role that needs approval, or bills to void
    // without the right to do so.
    if (isFarOff || needsWord || (choices.forceVoid.length > 0 && !mayVoid)) {
      ask({ kind: 'manager', error: null });
    } else {
      void send(report!);
    }
  }

  /** Answers why it was refused, for whoever shows that themselves. */
  async function send(closing: XReport, approval?: CloseApproval): Promise<string | null> {
    // The screen to go back to if the close is refused.
    const before = phase;
    // Built once, so that the id, the request and the remembered summary all speak of the same
    // count.
    const counted = countedShift();
    const seen = { cash: closing.expected_cash, noncash: noncashSeen.current };
    setError(null);
    setPhase({ kind: 'submitting' });
    try {
      const sent = await holdPaymentWhile(() => sendClose(counted, eventIdOf(counted), seen, approval));
      // Runs for a queued close as well as an answered one; `sent` carries which of the two it
      // was.
      const [summary, goingOn] = await Promise.all([
        rememberClosed(sent, { shift, closer, counted, seen, report: closing }),
        billsGoingOn(shift.outlet_id, choices.forceVoid),
      ]);
      // A manager's dialog stays open until here, so that a refusal can still be shown in it.
      ask(null);
      const carriedBills = goingOn.map((tab) => ({ name: billName(tab, t), amount: dueOf(tab) }));
      setPhase({ kind: 'summary', ...summary, carriedBills });
      return null;
    } catch (failure) {
      return refused(failure, before);
    }
  }

  // While the close is ours, this error is not taken as somebody else's doing, since the shift may
  // be gone through this very close.
  const isGone = !isOurs && apiErrorCode(running.error) === 'shift_already_closed';
  const leaveClosed = useLeaveClosed(shift, isGone);

  // Chooses where the person goes on after a failed send. Returns the text for an open dialog to
  // show, or null where the dialog has nothing to tell because the flow has moved elsewhere.
  async function refused(failure: unknown, before: ClosePhase): Promise<string | null> {
    // Other failures have no kind; they fall through to the end, which restores the screen and
    // shows the text.
    const kind = failure instanceof CloseShiftError ? failure.kind : null;
    const text = closeRefusalMessage(failure, t, 'closeShift.enqueueFailed');
    if (kind === 'shift_already_closed') {
      // The phase is not put back, because there is no shift left to count.
      leaveClosed();
      return null;
    }
    if (kind === 'expected_cash_changed') {
      // Set before the read, so the sheet does not stay on the spinner while the new figures load.
      setPhase(before);
      // The server knows a shift begun on this device by another id, hence the lookup. A failed
      // read turns into null and leaves the refusal's text on the screen.
      const read = await fetchXReport(resolveOrderId(shift.id)).catch(() => null);
      // The next press asks by the figures that have come by then.
      if (!read) setError(text);
      else askToConfirm(read.report);
      return null;
    }
    if (kind === 'open_tabs_remain') {
      // The list was read once when the sheet opened, so it has to be read again before anyone
      // decides anew.
      bills.reload();
      ask(null);
      setPhase({ kind: 'tabs' });
    } else {
      // The count is still there, and a manager can agree to it without a recount; the same text
      // then stands in the dialog.
      setPhase(before);
      if (kind === 'variance_requires_override' || kind === 'manager_override_required')
        ask({ kind: 'manager', error: text });
    }
    setError(text);
    return text;
  }

  return {
    ...money,
    shift,
    phase,
    bills,
    error,
    question,
    skipsPreview,
    notes,
    setNotes,
    isEndOfDay,
    setEndOfDay,
    labelOf,
    mendAtLast,
    ask,
    go,
    begin,
    toCount,
    choices,
    afterCount,
    confirmed,
    send,
    // Wrapped so that a press event given by a button can't arrive as `changed`.
    askToConfirm: () => askToConfirm(),
  };
}

export type CloseShiftFlow = ReturnType<typeof useCloseShift>;

/** Leaves the shift once it is gone, or when it is told to: somebody else was faster. */
function useLeaveClosed(shift: Shift, isGone: boolean): () => void {
  const t = useT();
  const toast = useToast();
  const leave = () => {
    settleShift(shift.id);
    endCloseShift();
    // The gate may already hold another shift, which must not be left.
    if (getShiftGate().shift?.id === shift.id) leaveShift();
    // Whoever is looking into the drawer reads later why their count has gone.
    const tell = () => {
      // Read after the refresh. The name is used just when the last closed shift is this one;
      // otherwise the general text appears.
      const last = peekPriorShift(shift.outlet_id);
      const name = last?.shift_id === resolveOrderId(shift.id) && last.closed_by_name;
      const text = name ? t('closeShift.closedByTpl', { name }) : t('error.code.shiftAlreadyClosed');
      toast.show(text, { tone: 'warn', ms: 12_000, wrap: true, kind: 'mustAct' });
    };
    // The message comes also when the refresh fails, from whatever is known by then.
    void refreshPriorShift(shift.outlet_id).then(tell, tell);
  };
  // Lets the effect call the latest `leave` while depending on `isGone` alone, so a new render
  // doesn't leave the shift a second time.
  const onGone = useEffectEvent(leave);
  useEffect(() => {
    if (isGone) onGone();
  }, [isGone]);
  return leave;
}
