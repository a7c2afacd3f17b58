/*
 * Holds the rules of the setup as plain data and pure functions. `setupStep` takes a state and an
 * event and returns the next state with a list of effects, which the caller must carry out in
 * order. The way leads from a choice through the test to the roles and the summary, with an error
 * step beside the test. The helpers at the end derive the back button and the progress bar from
 * the same state.
 */
import type { PrinterDevice } from '../printerDevice';

/** Where a person is between "no printer" and a tested one with its tasks. */
export type PrinterSetupState =
  | { kind: 'pick' }
  | { kind: 'lan' }
  | { kind: 'usb' }
  /** `passed`: its slip was right once, so it stays paired whatever happens now. */
  | { kind: 'test'; device: PrinterDevice; passed: boolean }
  | { kind: 'error'; device: PrinterDevice; passed: boolean }
  | { kind: 'roles'; device: PrinterDevice }
  | { kind: 'done'; device: PrinterDevice };

export type PrinterSetupEvent =
  | { type: 'choose'; device: PrinterDevice }
  | {
      type:
        | 'close'
        | 'back'
        | 'openLan'
        | 'openUsb'
        | 'failed'
        | 'no'
        | 'yes'
        | 'retry'
        | 'pickOther'
        | 'saved'
        | 'addAnother';
    };

/**
 * Wishes, not actions. `disconnect` lets an unproven printer go, and `commit` keeps one whose slip
 * was confirmed.
 */
export type PrinterSetupEffect =
  { type: 'startTest' | 'disconnect' | 'commit'; device: PrinterDevice } | { type: 'close' };

export const INITIAL_SETUP: PrinterSetupState = { kind: 'pick' };

type Step = [next: PrinterSetupState, effects: PrinterSetupEffect[]];

/** An event that a step doesn't know changes nothing: a slow printer may fail after the person went on. */
export function setupStep(state: PrinterSetupState, event: PrinterSetupEvent): Step {
  const isChoosing = state.kind === 'pick' || state.kind === 'lan' || state.kind === 'usb';
  const isTrying = state.kind === 'test' || state.kind === 'error';
  // What leaving costs: a printer on trial is disconnected unless it has passed before. In the
  // other steps this is empty, so closing from `roles` keeps the printer that `yes` committed.
  const drop: PrinterSetupEffect[] =
    isTrying && !state.passed ? [{ type: 'disconnect', device: state.device }] : [];

  switch (event.type) {
    case 'close':
      // The state stays as it is, because the sheet goes away. From a first test the effects are
      // `disconnect`, then `close`.
      return [state, [...drop, { type: 'close' }]];
    case 'back':
      // Must come before `canGoBack`, which is true for `roles` as well and would lead to the
      // list. With `passed` set and no `startTest`, the question returns without a second slip.
      if (state.kind === 'roles') return [{ kind: 'test', device: state.device, passed: true }, []];
      if (canGoBack(state)) return [INITIAL_SETUP, drop];
      break;
    case 'choose':
      if (isChoosing) return test(event.device, false);
      break;
    case 'openLan':
      if (state.kind === 'pick') return [{ kind: 'lan' }, []];
      break;
    case 'openUsb':
      if (state.kind === 'pick') return [{ kind: 'usb' }, []];
      break;
    case 'failed':
    case 'no':
      // The spread carries `device` and `passed` into the error step, so a proven printer stays
      // proven after a bad reprint.
      if (state.kind === 'test') return [{ ...state, kind: 'error' }, []];
      break;
    case 'yes':
      if (state.kind !== 'test') break;
      return [{ kind: 'roles', device: state.device }, [{ type: 'commit', device: state.device }]];
    case 'retry':
      // Hands on the old `passed`, whereas `choose` starts with false.
      if (state.kind === 'error') return test(state.device, state.passed);
      break;
    case 'pickOther':
      if (state.kind === 'error') return [INITIAL_SETUP, drop];
      break;
    case 'saved':
      if (state.kind === 'roles') return [{ kind: 'done', device: state.device }, []];
      break;
    case 'addAnother':
      if (state.kind === 'done') return [INITIAL_SETUP, []];
      break;
  }
  return [state, []];
}

const test = (device: PrinterDevice, passed: boolean): Step => [
  { kind: 'test', device, passed },
  [{ type: 'startTest', device }],
];

/**
 * False at the list, where nothing lies behind, and at the summary, where the work is done.
 * `setupStep` relies on it too, so a change here also changes what `back` does.
 */
export const canGoBack = ({ kind }: PrinterSetupState): boolean => kind !== 'pick' && kind !== 'done';

/** What the system's back button means. */
export const hardwareBack = (state: PrinterSetupState): 'back' | 'close' =>
  canGoBack(state) ? 'back' : 'close';

/** Of three; the summary has none. */
export const progressOf = ({ kind }: PrinterSetupState): 1 | 2 | 3 | undefined =>
  (({ pick: 1, lan: 1, usb: 1, test: 2, error: 2, roles: 3, done: undefined }) as const)[kind];
