import { useState } from 'react';
import { useT } from '../i18n/I18nProvider';
import { useSignOut } from '../session/gate/useSignOut';
import { useSession } from '../session/SessionContext';
import { staffRoleLabelKey } from '../session/staffRoles';
import { useCurrentView } from '../shell/currentView';
import type { Anchor } from '../shell/tablet/ProfileButton';
import { TopBar } from '../shell/tablet/TopBar';
import { ProfileMenu } from './ProfileMenu';
import { useOrderBar } from './useOrderBar';

/** The top bar of the café till: the order's chips belong to the selling view alone. */
export function TillBar() {
  const t = useT();
  const { session } = useSession();
  const order = useOrderBar();
  const selling = useCurrentView() === 'kasir';
  const [menuAt, setMenuAt] = useState<Anchor | null>(null);
  const { signOut, sheets } = useSignOut('till');
  const who = { name: session.staffName, role: t(staffRoleLabelKey(session.role)) };
  return (
    <>
      <TopBar
        order={selling ? order : undefined}
        profile={{ ...who, open: menuAt !== null, onPress: () => {}, onMeasure: setMenuAt }}
      />
      {menuAt && <ProfileMenu {...who} anchor={menuAt} onSignOut={signOut} onClose={() => setMenuAt(null)} />}
      {sheets}
    </>
  );
}
