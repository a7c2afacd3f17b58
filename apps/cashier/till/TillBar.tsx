import { useT } from '../i18n/I18nProvider';
import { useSession } from '../session/SessionContext';
import { staffRoleLabelKey } from '../session/staffRoles';
import { useCurrentView } from '../shell/currentView';
import { TopBar } from '../shell/tablet/TopBar';
import { useOrderBar } from './useOrderBar';

/** The top bar of the café till: the order's chips belong to the selling view alone. */
export function TillBar() {
  const t = useT();
  const { session } = useSession();
  const order = useOrderBar();
  const selling = useCurrentView() === 'kasir';
  return (
    <TopBar
      order={selling ? order : undefined}
      profile={{
        name: session.staffName,
        role: t(staffRoleLabelKey(session.role)),
        open: false,
        onPress: () => {},
        onMeasure: () => {},
      }}
    />
  );
}
