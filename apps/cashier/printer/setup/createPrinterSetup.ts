/*
 * Joins the pure rules of `setupStep` to the real printer. `send` asks for the next state, stores
 * it and then carries out the effects; the test runner reports back through its callback, and a
 * failure becomes an event like any other.
 */
import { createStore } from '../../platform/createStore';
import { commitTestedPrinter } from '../printerStore';
import { INITIAL_SETUP, type PrinterSetupEvent, type PrinterSetupState, setupStep } from './setupFlow';
import { createSetupTestRunner, type SetupTestPhase } from './setupTest';

/** One run through the steps, with what they do to the printer. */
export function createPrinterSetup(onClose: () => void) {
  const state = createStore<PrinterSetupState>(INITIAL_SETUP, 'device');
  const test = createStore<SetupTestPhase>({ kind: 'printing' }, 'device');
  const runner = createSetupTestRunner((phase) => {
    // Stored before `failed` is sent, so the error step finds its message when it appears.
    test.set(phase);
    if (phase.kind === 'failed') send({ type: 'failed' });
  });

  function send(event: PrinterSetupEvent): void {
    const [next, effects] = setupStep(state.get(), event);
    // Whoever comes back to the question has its paper in hand.
    if (next.kind === 'test' && next.passed) test.set({ kind: 'printed' });
    // Comes before the effects, so that an event they cause meets the new state.
    state.set(next);
    for (const effect of effects) {
      if (effect.type === 'startTest') runner.start(effect.device);
      else if (effect.type === 'commit') commitTestedPrinter(effect.device);
      else runner.cancel();
      if (effect.type === 'close') onClose();
    }
  }

  return { state, test, send, printAgain: runner.start, end: runner.cancel };
}
