import { useCurrentView } from '../../shell/currentView';
import { TopBar } from '../../shell/tablet/TopBar';
import { useFnbBarOrder } from '../../till/useFnbBarOrder';
import { useProfileMenu } from './useProfileMenu';

/** The top bar of the café till: the order's chips belong to the selling view alone. */
export function TillBar() {
  const order = useFnbBarOrder();
  const selling = useCurrentView() === 'kasir';
  const { profile, menu } = useProfileMenu();
  return (
    <>
      <TopBar order={selling ? order : undefined} profile={profile} />
      {menu}
    </>
  );
}
