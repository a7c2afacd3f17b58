/*
 * Opens a shift on this till with the counted opening cash and moves the till into it.
 * `submitOpen` runs through `act`, which lets one attempt through at a time and first finds out
 * whether another person has to come in. What goes wrong ends as translated text in `error`, but a
 * conflict with a shift that can be read from the answer goes to `running` instead and leaves
 * `error` null. After another kind of 409 the till enters the shift that the server already has
 * for this device.
 */
import { useRef, useState } from 'react';
import type { ApiErrorBody } from '../api/http/apiError';
import { apiErrorCode, errorStatus } from '../api/http/errors';
import { translateApiError } from '../api/http/translateApiError';
import { fetchActiveShift, openShift, type RunningShift, runningShiftFromConflict } from '../api/shifts';
import { useT } from '../i18n/I18nProvider';
import type { StaffPinSession } from '../session/types';
import { clearCloseShiftNotice } from './closeShiftNotice';
import { openFloatErrorKey } from './openingFloat';
import { type CashDrawerMode, openingFloatFor } from './outletCashMode';
import { ownerNeedsPickerAtShiftOpen } from './ownerNeedsPicker';
import { enterShift } from './shiftGate';
import { slots } from './slots';

export interface OpenShiftPlace {
  outletId: string;
  deviceId: string;
  session: StaffPinSession;
  cashMode: CashDrawerMode;
  /** The outlet's last shift, whose notice has been read once the next one is open. */
  priorShiftId?: string;
  /** Another person has to come in first. */
  onPickStaff: () => void;
}

export function useOpenShift(place: OpenShiftPlace) {
  const t = useT();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [running, setRunning] = useState<RunningShift | null>(null);
  // Two taps may come before React has drawn the first.
  const isBusy = useRef(false);

  /** One action at a time; the text of what went wrong stays until the next. */
  async function act(action: () => Promise<string | null>): Promise<void> {
    if (isBusy.current) return;
    isBusy.current = true;
    setBusy(true);
    setError(null);
    try {
      // Returning here still runs `finally`, so the till is free again for whoever comes in; the
      // action never starts and `error` stays null.
      if (await ownerNeedsPickerAtShiftOpen(place.session, place.onPickStaff)) return;
      setError(await action());
    } finally {
      isBusy.current = false;
      setBusy(false);
    }
  }

  const submitOpen = (amount: number) =>
    act(async () => {
      // A conflict found by an earlier attempt must not stand beside the outcome of this one.
      setRunning(null);
      const opening_float = openingFloatFor(place.cashMode, amount);
      const refusal = openFloatErrorKey(opening_float);
      if (refusal) return t(refusal);
      if (!place.session.staffId) return t('openShift.unknownCashier');
      const request = {
        outlet_id: place.outletId,
        device_id: place.deviceId,
        cashier_user_id: place.session.staffId,
        opening_float,
      };
      try {
        const shift = await slots.holdPaymentWhile(() => openShift(request));
        slots.noteShiftOpened(shift.id);
        clearCloseShiftNotice(place.priorShiftId);
        enterShift(shift);
        return null;
      } catch (failure) {
        // Whatever throws in the `try` lands here, the steps after the server's answer included.
        return explainOpen(failure);
      }
    });

  async function explainOpen(failure: unknown): Promise<string | null> {
    // Asked before the bare 409 below, so that this code never leads to entering a shift unasked.
    if (apiErrorCode(failure) === 'outlet_shift_already_open') {
      const other = runningShiftFromConflict((failure as { body?: ApiErrorBody }).body);
      setRunning(other);
      return other ? null : t('error.code.outletShiftAlreadyOpen');
    }
    if (errorStatus(failure) === 409 && (await enterOwnShift(place.deviceId))) return null;
    return translateApiError(failure, t, 'openShift.openFailed');
  }

  return { busy, error, running, submitOpen };
}

/** The server has an open shift of this device: whatever was asked, that is the one. */
async function enterOwnShift(deviceId: string): Promise<boolean> {
  // A failed lookup counts as no shift, so the caller goes on to explain the first failure.
  const shift = await fetchActiveShift(deviceId).catch(() => null);
  if (shift) enterShift(shift);
  return shift !== null;
}
