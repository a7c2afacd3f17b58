/*
 * Runs the whole setup of a printer in one sheet. `createPrinterSetup` holds the state and the
 * test phase in two stores; the wizard subscribes to both and draws the step that `state.kind`
 * names. Taps in the steps and the footer come back as events through `send`, which moves the
 * state and so the screen. Mounting the wizard only while `open` is true gives each opening a
 * fresh setup, and closing it unmounts everything.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { StepBar } from '../../kit/controls/StepBar';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useStore } from '../../platform/createStore';
import { paperDotsFor, setPaperDotsFor } from '../paperWidth';
import type { PrinterRole } from '../roles';
import { createPrinterSetup } from './createPrinterSetup';
import { DoneStep } from './DoneStep';
import { ErrorStep } from './ErrorStep';
import { headerFor } from './headerFor';
import { LanStep } from './LanStep';
import { PickStep } from './PickStep';
import { RolesStep } from './RolesStep';
import { SetupFooter } from './SetupFooter';
import { canGoBack, hardwareBack, progressOf } from './setupFlow';
import { TestStep } from './TestStep';
import { UsbStep } from './UsbStep';
import { useLanForm } from './useLanForm';
import { type SetupVertical, useRoleTicks } from './useRoleTicks';

interface WizardProps {
  onClose: () => void;
  vertical: SetupVertical;
}

/** From no printer to one that has printed and knows what it is for. */
export const PrinterWizardSheet = ({ open, ...props }: WizardProps & { open: boolean }) =>
  open ? <Wizard {...props} /> : null;

/**
 * What a printer can be used for in each kind of business. `RolesStep` and `DoneStep` get the same
 * list, so a retail shop isn't asked about a kitchen in one and told of it in the other.
 */
const ROLES: Record<SetupVertical, readonly PrinterRole[]> = {
  fnb: ['receipt', 'kitchen'],
  retail: ['receipt'],
  kitchen: ['kitchen'],
};

function Wizard({ onClose, vertical }: WizardProps) {
  const t = useT();
  // The setup is created once and would keep the first `onClose` for good. Through this ref it
  // calls the one from the latest render.
  const latestClose = useRef(onClose);
  latestClose.current = onClose;
  // The initializer runs on mount, not on each render, so the stores and the running test survive
  // rerenders.
  const [setup] = useState(() => createPrinterSetup(() => latestClose.current()));
  // Returns `setup.end` as the cleanup, without calling it now. A sheet that goes away without a
  // `close` event still gives up its test job.
  useEffect(() => setup.end, [setup]);
  const state = useStore(setup.state);
  const test = useStore(setup.test);
  const device = 'device' in state ? state.device : undefined;
  const { send } = setup;
  const choose = (chosen: NonNullable<typeof device>) => send({ type: 'choose', device: chosen });
  const lan = useLanForm(choose);
  // Called in each step, even while `device` is undefined, because hooks must run in the same
  // order on each render.
  const roles = useRoleTicks(device, vertical);
  const progress = progressOf(state);
  const isPrinted = test.kind === 'printed';

  return (
    <ModalSheet
      {...headerFor(state, isPrinted, t)}
      onClose={() => send({ type: 'close' })}
      onBack={canGoBack(state) ? () => send({ type: hardwareBack(state) }) : undefined}
      width={680}
      footer={
        <SetupFooter
          state={state}
          isPrinted={isPrinted}
          send={send}
          onConnect={lan.connect}
          onSaveRoles={() => roles.save() && send({ type: 'saved' })}
        />
      }
    >
      {progress && (
        <View style={styles.progress}>
          <StepBar
            step={progress}
            labels={[t('printerSetup.step.pick'), t('printerSetup.step.test'), t('printerSetup.step.roles')]}
          />
        </View>
      )}
      {state.kind === 'pick' && <PickStep onChoose={choose} onOpenLan={() => send({ type: 'openLan' })} />}
      {state.kind === 'lan' && <LanStep form={lan} />}
      {state.kind === 'usb' && <UsbStep onChoose={choose} />}
      {state.kind === 'test' && (
        <TestStep
          device={state.device}
          dots={paperDotsFor(state.device.id)}
          isPrinted={isPrinted}
          onOtherPaper={(dots) => {
            // Must come before `printAgain`: the test runner reads the stored width when it builds
            // the slip, and would otherwise print for the old paper.
            setPaperDotsFor(state.device.id, dots);
            setup.printAgain(state.device);
          }}
        />
      )}
      {state.kind === 'error' && (
        <ErrorStep device={state.device} error={test.kind === 'failed' ? test.error : ''} />
      )}
      {state.kind === 'roles' && (
        <RolesStep
          device={state.device}
          offered={ROLES[vertical]}
          ticks={roles.ticks}
          missing={roles.missing}
          onToggle={roles.toggle}
        />
      )}
      {state.kind === 'done' && <DoneStep offered={ROLES[vertical]} />}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ progress: { marginBottom: 16 } });
