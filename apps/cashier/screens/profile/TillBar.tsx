import { useT } from '../../i18n/I18nProvider';
import { useCurrentView } from '../../shell/currentView';
import { TopBar } from '../../shell/tablet/TopBar';
import { useFnbBarOrder } from '../../till/useFnbBarOrder';
import { useProfileMenu } from './useProfileMenu';

/** The top bar of the café till: the order's chips belong to the selling view alone. */
export function TillBar() {
  const order = useFnbBarOrder();
  const t = useT();
  const view = useCurrentView();
  const selling = view === 'kasir';
  const { profile, menu } = useProfileMenu();
  return (
    <>
      <TopBar
        order={selling ? order : undefined}
        title={view === 'shift' ? t('shiftNow.title') : undefined}
        profile={profile}
      />
      {menu}
    </>
  );
}
