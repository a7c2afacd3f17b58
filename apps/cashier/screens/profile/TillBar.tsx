import { useT } from '../../i18n/I18nProvider';
import { useCurrentView } from '../../shell/currentView';
import { TopBar } from '../../shell/tablet/TopBar';
import { useFnbBarOrder } from '../../till/useFnbBarOrder';
import { tillViews } from '../tillViews';
import { useProfileMenu } from './useProfileMenu';

/** A title and a few buttons. */
const VIEW_BAR = { orderChips: 420, orderMin: 240, customerEmpty: false };

/** The top bar of the café till: the order's chips belong to the selling view alone. */
export function TillBar() {
  const order = useFnbBarOrder();
  const t = useT();
  const view = useCurrentView();
  const selling = view === 'kasir';
  const Bar = tillViews[view]?.bar;
  const { profile, menu } = useProfileMenu();
  return (
    <>
      <TopBar
        order={selling ? order : Bar && { estimate: VIEW_BAR, render: () => <Bar /> }}
        title={view === 'shift' ? t('shiftNow.title') : undefined}
        profile={profile}
      />
      {menu}
    </>
  );
}
