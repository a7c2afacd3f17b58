/*
 * Holds what a PIN sheet knows while somebody approves: who was picked, the digits, the reason,
 * and whether a submission is running. `managerPinReducer` computes the next state without side
 * effects, so the caller has to do the exchange itself between `submit` and `done`, `fail` or
 * `invalid`. `canSubmit` tells whether that may start.
 */
import { PIN_LENGTH } from '@meradin/domain/access/pinLength';

export interface ManagerPinState {
  /** The approver picked; "" for nobody. */
  staffId: string;
  /**
   * Digits only, never more than `PIN_LENGTH`; both ways of typing keep to this.
   */
  digits: string;
  reason: string | null;
  /** Until the caller has done what was approved. */
  busy: boolean;
  error: string | null;
}

export type ManagerPinAction =
  | { type: 'pickStaff'; staffId: string }
  | { type: 'digit'; d: string }
  | { type: 'text'; value: string }
  | { type: 'backspace' | 'clear' | 'submit' | 'done' }
  | { type: 'reason'; reason: string }
  /** The PIN is typed again after `fail`, and stays after `invalid`. */
  | { type: 'fail' | 'invalid'; error: string };

export const initialPinState = (staffId: string): ManagerPinState => ({
  staffId,
  digits: '',
  reason: null,
  busy: false,
  error: null,
});

export function managerPinReducer(state: ManagerPinState, action: ManagerPinAction): ManagerPinState {
  switch (action.type) {
    case 'pickStaff':
      // Picking the same person again keeps the digits already typed. Another person clears them,
      // but the reason stays.
      if (action.staffId === state.staffId) return state;
      return { ...state, staffId: action.staffId, digits: '', error: null };
    case 'digit':
      if (!/^\d$/.test(action.d) || state.digits.length >= PIN_LENGTH) return state;
      return { ...state, digits: state.digits + action.d, error: null };
    case 'text': {
      // Other characters go before the cut, so they take no room: '1-2' gives '12'.
      const digits = action.value.replace(/\D/g, '').slice(0, PIN_LENGTH);
      // After `fail` the field is empty; an empty text event then changes nothing and leaves the
      // error readable.
      return digits === state.digits ? state : { ...state, digits, error: null };
    }
    case 'backspace':
      return { ...state, digits: state.digits.slice(0, -1) };
    case 'clear':
      return { ...state, digits: '', error: null };
    case 'reason':
      return { ...state, reason: action.reason, error: null };
    case 'submit':
      return { ...state, busy: true, error: null };
    case 'fail':
      return { ...state, digits: '', busy: false, error: action.error };
    case 'invalid':
      return { ...state, busy: false, error: action.error };
    case 'done':
      return { ...state, busy: false };
  }
}

/**
 * The reducer doesn't check this on `submit`, so callers have to ask first.
 */
export const canSubmit = (state: ManagerPinState, reasonRequired = false): boolean =>
  !state.busy &&
  state.staffId !== '' &&
  state.digits.length === PIN_LENGTH &&
  (!reasonRequired || Boolean(state.reason));
