import { useState } from 'react';
import { useT } from '../i18n/I18nProvider';
import { ProfileMenu } from '../session/account/ProfileMenu';
import { useSignOut } from '../session/gate/useSignOut';
import { useSession } from '../session/SessionContext';
import { staffRoleLabelKey } from '../session/staffRoles';
import { lockStaff } from '../session/staffSession';
import { SwitchWorkplaceSheet } from '../session/workplace/SwitchWorkplaceSheet';
import { useCanSwitchWorkplace } from '../session/workplace/useCanSwitchWorkplace';
import { useCurrentView } from '../shell/currentView';
import { useChromeOutletLabel, useOutletName } from '../shell/outletLabel';
import type { Anchor } from '../shell/tablet/ProfileButton';
import { TopBar } from '../shell/tablet/TopBar';
import { useShift } from '../shift/ShiftContext';
import { useOrderBar } from './useOrderBar';

/** The top bar of the café till: the order's chips belong to the selling view alone. */
export function TillBar() {
  const t = useT();
  const { session } = useSession();
  const order = useOrderBar();
  const selling = useCurrentView() === 'kasir';
  const place = useChromeOutletLabel(useOutletName());
  const { shift } = useShift();
  const [menuAt, setMenuAt] = useState<Anchor | null>(null);
  const [moving, setMoving] = useState(false);
  const canMove = useCanSwitchWorkplace();
  const { signOut, sheets } = useSignOut('till');
  const who = { name: session.staffName, role: t(staffRoleLabelKey(session.role)) };
  return (
    <>
      <TopBar
        order={selling ? order : undefined}
        profile={{ ...who, open: menuAt !== null, onPress: () => {}, onMeasure: setMenuAt }}
      />
      {menuAt && (
        <ProfileMenu
          {...who}
          anchor={menuAt}
          place={place}
          shiftOpenedAt={shift?.opened_at}
          actions={{
            onLockPos: () => void lockStaff(),
            language: true,
            onSwitchOutlet: canMove ? () => setMoving(true) : undefined,
            onSignOut: signOut,
          }}
          onClose={() => setMenuAt(null)}
        />
      )}
      <SwitchWorkplaceSheet open={moving} onClose={() => setMoving(false)} />
      {sheets}
    </>
  );
}
