/*
 * Chooses the buttons below the current step. Most of them send a plain event to the setup, which
 * decides what follows. Connecting over the network and saving the roles go through callbacks
 * instead, because the form and the ticks live in the wizard and have to be read first.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { printerLinks } from '../../platform/printer/printerLink';
import type { PrinterSetupEvent, PrinterSetupState } from './setupFlow';

/** The main button of each step always stands in the same place. */
export function SetupFooter(props: {
  state: PrinterSetupState;
  isPrinted: boolean;
  send: (event: PrinterSetupEvent) => void;
  onConnect: () => void;
  onSaveRoles: () => void;
}) {
  const t = useT();
  const { state, send } = props;
  // `choose` is excluded because it is the one event that carries a device; the others are
  // complete with their `type`.
  const second = (labelKey: string, type: Exclude<PrinterSetupEvent['type'], 'choose'>) => (
    <GhostButton onPress={() => send({ type })} style={styles.second}>
      {t(labelKey)}
    </GhostButton>
  );
  const main = (labelKey: string, onPress: () => void) => (
    <PrimaryCta label={t(labelKey)} onPress={onPress} style={styles.main} />
  );
  switch (state.kind) {
    case 'pick': {
      // The link to the USB step is dropped where `pick` exists. `kinds` of `['lan', 'usb']`
      // without `pick` gives three buttons, with it two.
      const { kinds, pick } = printerLinks;
      return (
        <>
          {kinds.includes('lan') && second('printerSetup.pick.lanLink', 'openLan')}
          {kinds.includes('usb') && !pick && second('printerSetup.pick.usbLink', 'openUsb')}
          {second('printerSetup.pick.cancel', 'close')}
        </>
      );
    }
    case 'lan':
      return main('printerSetup.lan.connect', props.onConnect);
    case 'test':
      // Despite its label this sends `back`, not `close`: the person returns to the list, and an
      // unproven printer is let go. The question about the slip waits until there is paper to look
      // at.
      if (!props.isPrinted) return second('printerSetup.pick.cancel', 'back');
      return (
        <>
          {second('printerSetup.test.no', 'no')}
          {main('printerSetup.test.yes', () => send({ type: 'yes' }))}
        </>
      );
    case 'error':
      return (
        <>
          {second('printerSetup.error.pickOther', 'pickOther')}
          {main('printerSetup.error.retry', () => send({ type: 'retry' }))}
        </>
      );
    case 'roles':
      return main('printerSetup.roles.save', props.onSaveRoles);
    case 'done':
      return (
        <>
          {second('printerSetup.done.addAnother', 'addAnother')}
          {main('printerSetup.done.finish', () => send({ type: 'close' }))}
        </>
      );
    default:
      // Reached by `usb`, whose rows are themselves the way forward, so it needs no main button.
      return second('printerSetup.pick.cancel', 'close');
  }
}

const styles = StyleSheet.create({ second: { flex: 1, minHeight: 52 }, main: { flex: 2 } });
