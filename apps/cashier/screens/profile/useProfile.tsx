/*
 * Gathers what the profile menu needs from the session, the running shift, the outlet and the
 * person's rights. The actions are worked out anew on each render: one that depends on a right, a
 * module or a shift is undefined when it doesn't apply, rather than a function that refuses. Some
 * actions only set which sheet is open, so nothing shows unless the caller also draws the sheets.
 * Locking first passes the leave guard and then a check that somebody can get in again.
 */
import { shortName } from '@meradin/domain/text/shortName';
import { type ReactNode, useState } from 'react';
import { currentStatus } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useToast } from '../../kit/toast/useToast';
import { ChangePinSheet } from '../../session/account/ChangePinSheet';
import type { ProfilePerson } from '../../session/account/ProfileHead';
import type { ProfileMenuActions } from '../../session/account/profileMenuRows';
import { BusinessSignOutSheet } from '../../session/gate/BusinessSignOutSheet';
import { useSignOut } from '../../session/gate/useSignOut';
import { useCan } from '../../session/permissions/useCan';
import { listCachedStaff } from '../../session/pinCache';
import { useSession } from '../../session/SessionContext';
import { sessionRoleLabel } from '../../session/staffRoles';
import { lockStaff } from '../../session/staffSession';
import { SwitchWorkplaceSheet } from '../../session/workplace/SwitchWorkplaceSheet';
import { useCanSwitchWorkplace } from '../../session/workplace/useCanSwitchWorkplace';
import { openView } from '../../shell/currentView';
import { runLeaveGuard } from '../../shell/leaveGuard';
import { openSupport } from '../../shell/makerPages';
import { useChromeOutletLabel, useOutletName } from '../../shell/outletLabel';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { openCloseShift } from '../../shift/close/isClosingShift';
import { useShift } from '../../shift/ShiftContext';
import { useMayClose } from '../../shift/useMayClose';
import { useGuestMenu } from '../../tableMode/guestMenu/guestMenu';

/** Who works the till, and what every till offers them. Draw `sheets` beside the menu. */
export function useProfile(): { person: ProfilePerson; actions: ProfileMenuActions; sheets: ReactNode } {
  const t = useT();
  const { session } = useSession();
  const { shift } = useShift();
  const outlet = useTillOutlet();
  const place = useChromeOutletLabel(useOutletName());
  const canMove = useCanSwitchWorkplace();
  const takesMoney = useCan('sales.payment.take');
  const canClose = useMayClose();
  // Brings sheets of its own, which go out together with the ones below.
  const signOut = useSignOut('till');
  const isPhone = useIsPhone();
  const { onShowMenu, onModeMeja } = useGuestMenu();
  // One value for all three sheets, so opening one closes whichever was open.
  const [open, setOpen] = useState<'pin' | 'workplace' | 'signOut' | null>(null);
  const close = () => setOpen(null);
  const toast = useToast();
  // Online the cached list isn't even read. Offline an empty list means that no PIN could open the
  // till, so the session stays and a hint shows for eight seconds. The status is asked at the
  // press and not at the render, as the connection may have changed in between.
  const lock = async () => {
    // Nobody would get in again.
    const isShutOut = currentStatus() !== 'online' && (await listCachedStaff()).length === 0;
    if (isShutOut) toast.show(t('pin.offlineHint'), { tone: 'warn', wrap: true, ms: 8_000 });
    else await lockStaff();
  };
  // Needs the right to take payments and a cashier name on the shift. Without either, or with the
  // person's own id on the shift, their role is shown. For sari on a shift of rani, the line names
  // rani.
  const isColleagues = takesMoney && shift?.cashier_name && shift.cashier_user_id !== session.staffId;
  return {
    person: {
      name: session.staffName,
      // What they take counts as that person's at the close.
      role: isColleagues
        ? t('userMenu.shiftOfTpl', { name: shortName(shift.cashier_name!) })
        : sessionRoleLabel(session, t),
      place,
      shiftOpenedAt: shift?.opened_at,
    },
    actions: {
      // The guard gets the lock as a callback, so nothing is locked before the guard lets it
      // through.
      onLockPos: () => runLeaveGuard(() => void lock()),
      onAttendance: outlet?.modules?.includes('absensi') ? () => openView('absen') : undefined,
      onOpenTill: shift && takesMoney ? () => openView('shift') : undefined,
      onCloseShift: shift && canClose ? openCloseShift : undefined,
      onShowMenu,
      onModeMeja,
      language: true,
      onSwitchOutlet: canMove ? () => setOpen('workplace') : undefined,
      onOpenPrinterSettings: () => requestSettingsPanel('printer'),
      onHelp: openSupport,
      onChangePin: () => setOpen('pin'),
      // The tablet asks by itself, and offers to hand the till over instead.
      onSignOut: isPhone ? () => setOpen('signOut') : signOut.signOut,
    },
    sheets: (
      <>
        {open === 'pin' && <ChangePinSheet onClose={close} />}
        <SwitchWorkplaceSheet open={open === 'workplace'} onClose={close} />
        <BusinessSignOutSheet open={open === 'signOut'} onClose={close} onConfirm={signOut.signOut} />
        {signOut.sheets}
      </>
    ),
  };
}
