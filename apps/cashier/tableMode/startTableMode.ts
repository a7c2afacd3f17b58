import { useT } from '../i18n/I18nProvider';
import { gateSlots } from '../session/gate/gateSlots';
import { slots } from '../session/slots';
import { getStaffSession, subscribeStaffSession } from '../session/staffSession';
import {
  abandonModeMeja,
  handBackSummary,
  mejaHandBackAwaitingPin,
  noteMejaPinShown,
  peekMejaHandBack,
  restoreMejaHandBack,
  useMejaHandBack,
} from './handBack';
import { collectHeldNotices } from './heldNotices';
import { endRun } from './run';

/** Once, when the program starts: a device that guests had in their hands opens only for the staff. */
export function startTableMode(): void {
  gateSlots.guestsHaveTheDevice = async () => {
    restoreMejaHandBack();
    return mejaHandBackAwaitingPin();
  };
  gateSlots.useHandBack = () => {
    const t = useT();
    const record = useMejaHandBack();
    return (
      record && {
        title: t('meja.pin.titleTpl', { code: record.table.code }),
        summary: handBackSummary(record, t),
      }
    );
  };
  gateSlots.onPinSignIn.push(() => {
    const { since } = peekMejaHandBack() ?? {};
    if (since) collectHeldNotices(since);
    noteMejaPinShown();
  });
  slots.abandonModeMeja = abandonModeMeja;
  // However the session ended: whoever comes in next finds the till, and not the guests' page.
  subscribeStaffSession(() => {
    if (!getStaffSession()) endRun();
  });
}
