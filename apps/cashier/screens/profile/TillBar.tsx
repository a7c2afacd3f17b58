/*
 * Fills the top bar for the current view: the order's chips while selling, otherwise the view's
 * own bar, and failing that a title. It also decides whether there is a way back, and adds the
 * profile menu and, while selling, the button for the guests' menu.
 */
import { useT } from '../../i18n/I18nProvider';
import { leaveView } from '../../shell/currentView';
import { hasEntry } from '../../shell/hasEntry';
import type { NavEntry } from '../../shell/tablet/navEntries';
import { TopBar } from '../../shell/tablet/TopBar';
import { useGuestMenu } from '../../tableMode/guestMenu/guestMenu';
import { dismissMenuCoach, menuChipAnchor } from '../../tableMode/guestMenu/MenuCoach';
import { useFnbBarOrder } from '../../till/useFnbBarOrder';
import { tillViews } from '../tillViews';
import { useProfileMenu } from './useProfileMenu';

/** A title and a few buttons. */
const VIEW_BAR = { orderChips: 420, orderMin: 240, customerEmpty: false };

/** Views without an entry in the rail. */
const TITLE_KEYS: Partial<Record<string, string>> = {
  pengaturan: 'sidebar.pengaturan',
  shift: 'shiftNow.title',
  riwayatShift: 'phone.more.riwayatShift.label',
  sinkron: 'phone.more.antrean.label',
  printer: 'phone.more.printer.label',
  absen: 'phone.more.absen.label',
};

/** The top bar of the café till: the order's chips belong to the selling view alone, the others have a title. */
export function TillBar({ view, nav }: { view: string; nav: readonly NavEntry[] }) {
  // Called in every view though just the selling one uses it, because hooks may not be skipped
  // between renders.
  const order = useFnbBarOrder();
  const t = useT();
  const selling = view === 'kasir';
  // A view has a way back unless it is registered in `tillViews` and also has an entry in `nav`.
  // So 'shift' gets one when the rail doesn't list it, while 'pengaturan' never does.
  const hasWayBack =
    view !== 'pengaturan' && !(hasEntry(tillViews, view) && nav.some(({ key }) => key === view));
  // The label from the rail wins over `TITLE_KEYS`. A view found in neither has no title.
  const titleKey = nav.find(({ key }) => key === view)?.labelKey ?? TITLE_KEYS[view];
  const Bar = tillViews[view]?.bar;
  const { profile, menu } = useProfileMenu();
  // Without an `onPress` there is no menu to show, and the button is left out.
  const { onPress: showGuests, ...guests } = useGuestMenu();
  return (
    <>
      <TopBar
        order={selling ? order : Bar && { estimate: VIEW_BAR, render: () => <Bar /> }}
        title={!selling && !Bar && titleKey ? t(titleKey) : undefined}
        onBack={hasWayBack ? leaveView : undefined}
        profile={profile}
        menu={
          selling && showGuests
            ? {
                ...guests,
                onPlace: menuChipAnchor.set,
                onPress() {
                  dismissMenuCoach();
                  showGuests();
                },
              }
            : undefined
        }
      />
      {menu}
    </>
  );
}
