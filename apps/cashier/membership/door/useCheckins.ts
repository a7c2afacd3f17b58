/*
 * Carries out the decision at the door: the shared cases change first, then the check-in goes to
 * the outbox, so the screen waits for neither storage nor network. Should the device fail to keep
 * the write, the case is taken away again and a toast says so.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { getPairing } from '../../api/device/pairing';
import { clockNow } from '../../api/http/serverClock';
import { useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { clockAt } from '../../kit/format/clock';
import { useToast } from '../../kit/toast/useToast';
import { ensureCanPrint } from '../../printer/printSupport';
import { useMemberSettings } from '../members/useMemberSettings';
import { printCheckinSlip } from '../sale/memberSlips';
import { endCase, showCase } from './doorCases';
import type { JudgedCase } from './judgeCase';
import { type DoorCheckin, recordCheckin } from './recordCheckin';

export type Decision = Pick<DoorCheckin, 'decision' | 'approval'>;

/** Lets people in, or refuses them: here at once, and on the server when it can be reached. */
export function useCheckins(outlet: Outlet) {
  const t = useT();
  const toast = useToast();
  const prints = useMemberSettings(outlet.id)?.print_checkin_slip;

  const write = (one: JudgedCase, how: Decision) => {
    const deviceId = getPairing()?.deviceId;
    if (!deviceId) return;
    recordCheckin({
      outletId: outlet.id,
      deviceId,
      customerId: one.customerId,
      ...how,
      // The server doesn't know yet what this till has just sold.
      membershipId: one.row && one.row.seq >= 0 ? one.row.id : undefined,
      shownJudged: one.isForClass && one.judged !== 'duplicate' ? 'ok' : one.judged,
      classOnly: one.isForClass,
    }).catch(() => {
      // The screen already shows them as in. Ending the case takes back that green, which nothing
      // on record would bear out.
      endCase(one.customerId);
      toast.show(t('mbr.door.notKept', { name: one.name }), { tone: 'danger' });
    });
  };

  return {
    enter: (one: JudgedCase, how: Decision = { decision: 'in' }) => {
      // Clearing `insideAt` stops the countdown. `showCase` also takes them out of those aside, so
      // this works for whoever waited there too.
      showCase({ ...one, insideAt: undefined, isInside: true });
      // Until the settings are loaded `prints` is undefined, and no slip is printed. The slip
      // isn't awaited, so a slow printer doesn't delay the check-in.
      if (prints && ensureCanPrint()) {
        const { customerId, name: memberName, memberNo } = one;
        const atLabel = clockAt(clockNow(), langToLocale('ID'));
        const slip = { tenantName: outlet.name, memberName, memberNo: memberNo ?? undefined, atLabel };
        void printCheckinSlip(slip, `checkin:${customerId}:${Date.now()}`);
      }
      write(one, how);
    },
    refuse: (one: JudgedCase) => {
      // Taken from the screen and from those aside alike, before the refusal is written.
      endCase(one.customerId);
      write(one, { decision: 'refused' });
    },
  };
}
