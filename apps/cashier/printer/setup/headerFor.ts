/*
 * Chooses the title and subtitle of the sheet for the current step.
 */
import type { Translate } from '../../i18n/translate';
import { printerLinks } from '../../platform/printer/printerLink';
import type { PrinterSetupState } from './setupFlow';

export function headerFor(
  state: PrinterSetupState,
  isPrinted: boolean,
  t: Translate,
): { title: string; subtitle: string } {
  // The steps before a choice have no device, so the name is empty there; the texts that use it
  // belong to later steps.
  const params = { name: 'device' in state ? state.device.name : '' };
  switch (state.kind) {
    case 'pick':
      return {
        title: t('printerSetup.pick.title'),
        subtitle: t(printerLinks.pick ? 'onb.printer.webSub' : 'printerSetup.pick.sub'),
      };
    case 'test':
      return {
        title: t('printerSetup.test.title'),
        subtitle: t(`printerSetup.test.${isPrinted ? 'subConnectedTpl' : 'subConnectingTpl'}`, params),
      };
    case 'error':
      return { title: t('printerSetup.error.title'), subtitle: t('printerSetup.error.subTpl', params) };
    case 'roles':
      return { title: t('printerSetup.roles.titleTpl', params), subtitle: t('printerSetup.roles.sub') };
    default:
      // Serves `lan`, `usb` and `done`, with the kind as part of the key: `lan` reads
      // `printerSetup.lan.title` and `printerSetup.lan.sub`. A new kind without a case of its own
      // needs both texts.
      return { title: t(`printerSetup.${state.kind}.title`), subtitle: t(`printerSetup.${state.kind}.sub`) };
  }
}
