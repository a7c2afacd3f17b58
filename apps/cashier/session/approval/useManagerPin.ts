import { PIN_LENGTH } from '@meradin/domain/access/pinLength';
import { useEffect, useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { createStore, useStore } from '../../platform/createStore';
import { useSession } from '../SessionContext';
import { canSubmit, initialPinState, type ManagerPinAction, managerPinReducer } from './managerPinState';
import {
  type PinExchange,
  type PinExchangeOptions,
  type PinResult,
  useManagerPinExchange,
} from './useManagerPinExchange';
import type { ManagerChoice } from './useManagers';

export interface ManagerPinOptions extends PinExchangeOptions {
  managers: readonly ManagerChoice[];
  reasonRequired?: boolean;
  /** Instead of the usual texts for what is missing. */
  messages?: { pickManager?: string; reason?: string; pinLength?: string };
  /** Why nothing can be approved on this device now. */
  preflightError?: string | null;
  /** Takes the place of the manager's approval. */
  exchange?: PinExchange;
  /** Refuses with this text what only the device has approved. */
  offlineRefusal?: string;
  initialError?: string | null;
}

export interface ManagerApproval extends PinResult {
  reason: string | null;
}

export const useSignedInStaffId = (): string => useSession({ optional: true })?.session.staffId ?? '';

/** A person's own entry leads the list. */
export const signedInFirst = <T extends { userId: string }>(
  approvers: readonly T[],
  staffId: string,
): T[] => [
  ...approvers.filter(({ userId }) => userId === staffId),
  ...approvers.filter(({ userId }) => userId !== staffId),
];

/** The approver, the digits and what becomes of them. After `run` the caller ends with `finish` or `fail`. */
export function useManagerPin(options: ManagerPinOptions) {
  const t = useT();
  const { managers, messages = {}, reasonRequired = false } = options;
  const { submit } = useManagerPinExchange(options);
  const usual = signedInFirst(managers, useSignedInStaffId())[0]?.userId ?? '';
  // Not React's state: a submit right after the last key must see that key.
  const [store] = useState(() =>
    createStore({ ...initialPinState(usual), error: options.initialError ?? null }, 'device'),
  );
  const state = useStore(store);
  const dispatch = (action: ManagerPinAction) => store.set((present) => managerPinReducer(present, action));

  // The list may come after the sheet has opened.
  useEffect(() => {
    store.set((present) =>
      present.staffId ? present : managerPinReducer(present, { type: 'pickStaff', staffId: usual }),
    );
  }, [store, usual]);

  function whatIsMissing(): string | null {
    const { staffId, reason, digits } = store.get();
    if (!staffId) return messages.pickManager ?? t('qrTables.pin.errors.pickManager');
    if (reasonRequired && !reason) return messages.reason ?? t('rental.pin.errReason');
    if (digits.length !== PIN_LENGTH) return messages.pinLength ?? t('qrTables.pin.errors.pinLength');
    return options.preflightError ?? null;
  }

  const fail = (error: string) => dispatch({ type: 'fail', error });

  async function run(): Promise<ManagerApproval | null> {
    const { busy, staffId, digits, reason } = store.get();
    if (busy || managers.length === 0) return null;
    const missing = whatIsMissing();
    if (missing) {
      dispatch({ type: 'invalid', error: missing });
      return null;
    }
    dispatch({ type: 'submit' });
    try {
      const result = await (options.exchange ?? submit)(staffId, digits);
      if (options.offlineRefusal && (result.offlineAuthored || !result.token)) {
        fail(options.offlineRefusal);
        return null;
      }
      return { ...result, reason };
    } catch (failure) {
      fail((failure as Error).message);
      return null;
    }
  }

  return {
    state,
    dispatch,
    ready: canSubmit(state, reasonRequired),
    run,
    finish: () => dispatch({ type: 'done' }),
    fail,
  };
}

export type ManagerPin = ReturnType<typeof useManagerPin>;
