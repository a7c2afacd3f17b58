/*
 * Draws the frame around the till's views, one for a phone and another for a tablet, and mounts
 * beside it what has to run with either. Both frames take the same views, shell kind and waiting
 * counts, but show them as tabs and groups on a phone and as a navigation with a bar on a tablet.
 * Listeners for news sit in a component of their own, so that their updates stay out of the frame.
 */
import { useEffect, useMemo } from 'react';
import { useTillOutlet, useTillPairing } from '../api/outlet/useTillOutlet';
import { useKeptCart } from '../bills/useKeptCart';
import { LeftDepositsBanner } from '../booking/deposit/LeftDepositsBanner';
import { useOwnOrderType } from '../cart/nextGuest';
import { useT } from '../i18n/I18nProvider';
import { OneNotice } from '../kit/notice/OneNotice';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { LatePrintsBanner } from '../kitchen/jobs/LatePrintsBanner';
import { KitchenPrintFailedBanner } from '../kitchen/KitchenPrintFailedBanner';
import { OnlineOrderNews } from '../marketplace/OnlineOrderNews';
import { useOnlineOrderCount } from '../marketplace/useOnlineOrderCount';
import { HalalReminder } from '../onboarding/checklist/HalalReminder';
import { SetupReminder } from '../onboarding/checklist/SetupReminder';
import { useNewOrderCount } from '../orderBoard/newOrders';
import { useOrderNews } from '../orderBoard/useOrderNews';
import { QrisToReturnBanner } from '../payment/qris/QrisToReturnBanner';
import { StoppedNotice } from '../preorder/visit/StoppedNotice';
import { useRingingAlarms } from '../rental/alarm/bell';
import { useBoardWord } from '../rental/boardWord';
import { hydrateRolePermissions } from '../session/permissions/rolePermissions';
import { useRights, useRightsWithPin } from '../session/permissions/useCan';
import { openView } from '../shell/currentView';
import { PhoneFrame } from '../shell/phone/PhoneFrame';
import { MARKETPLACE_RELEASE } from '../shell/releaseSwitches';
import { StaysLit } from '../shell/StaysLit';
import { useLostLink } from '../shell/sync/useLostLink';
import { REPORT_ENTRY_CAPS } from '../shell/tablet/navEntries';
import { TabletFrame, useShownView } from '../shell/tablet/TabletFrame';
import { CloseReminder } from '../shift/CloseReminder';
import { DrawerCard } from '../shift/running/DrawerCard';
import { SiteRequestsBanner } from '../siteRequests/SiteRequestsBanner';
import { useParkedOrders } from '../submit/parkedOrders';
import { OutboxStuckBanner } from '../sync/OutboxStuckBanner';
import { useSyncNews } from '../sync/useSyncNews';
import { HeldNotificationsBanner } from '../tableMode/HeldNotificationsBanner';
import { useHasTables } from '../tables/useHasTables';
import { useHasFootBar } from '../till/KasirScreen';
import { useLowStock } from '../till/menu/useLowStock';
import { useEndedParts } from '../till/rounds/useEndedParts';
import { useJoinedParked } from '../till/rounds/useJoinedParked';
import { useCfdCartPush } from '../till/useCfdCartPush';
import { MattersBanner } from './matters/MattersBanner';
import { NoticeRoads } from './NoticeRoads';
import { PhoneProfile } from './profile/PhoneProfile';
import { TillBar } from './profile/TillBar';
import { RentalAlarms, useRents } from './RentalAlarms';
import { shellKindFor } from './shellKinds';
import { TillAtClose } from './TillAtClose';
import { usePhoneHeader } from './usePhoneHeader';
import { useReportRequests } from './useReportPanes';
import { useTillViews } from './useTillViews';
import { useTypeWords } from './useTypeWords';

// One for all times, so that the rail isn't drawn anew with the till.
const drawerCard = <DrawerCard />;

/** The till, laid out for the window that it has at this moment. */
export function TillShell() {
  // These hooks stand above the choice of frame, so they go on when the window changes between
  // phone and tablet. That change unmounts one frame with all the state in it and mounts the
  // other.
  useKeptCart();
  useOwnOrderType();
  useSyncNews();
  useLostLink();
  useReportRequests();
  useTypeWords();
  // An effect may return nothing but a cleanup, so `void` drops the promise. The empty list asks
  // once per mount, not at each change of the window.
  useEffect(() => void hydrateRolePermissions(), []);
  // The hooks called within the JSX, here and in the two frames, run on each render like those
  // above. None of them may be moved behind a condition.
  return (
    <>
      {useIsPhone() ? <Phone /> : <Tablet />}
      <News />
      <NoticeRoads />
      <HalalReminder />
      {MARKETPLACE_RELEASE.till && <OnlineOrderNews />}
      <RentalAlarms />
      <StaysLit />
      <TillAtClose />
    </>
  );
}

/** Draws nothing, so that a sale on another till redraws no frame. */
function News() {
  useOrderNews();
  useEndedParts();
  useJoinedParked();
  // Told by its argument whether this is a phone, since the hook itself can't be skipped there.
  // The flag follows the window, so it can change while the till is open.
  useLowStock(!useIsPhone());
  useCfdCartPush();
  return null;
}

/**
 * Chosen once as the module loads, so the order of hooks stays the same from render to render.
 * Without the release the count is null, not 0, and the marketplace hook isn't called.
 */
const useOnlineOrders = MARKETPLACE_RELEASE.till ? useOnlineOrderCount : () => null;

/** What waits for somebody to look at it. */
function useWaiting() {
  const outletId = useTillPairing()?.outletId;
  const newOrders = useNewOrderCount(outletId);
  const parked = useParkedOrders(outletId ?? '').length;
  const ringing = useRingingAlarms().length;
  const [rents, hasTables] = [useRents(), useHasTables(outletId)];
  // Three answers: the number of ringing alarms where something is rented, 0 where there are only
  // tables, and null where there is neither. With two alarms ringing, an outlet that rents gets 2.
  // Null keeps an outlet without any such place apart from one where no time is up.
  const timeUp = rents ? ringing : hasTables ? 0 : null;
  const boardWord = useBoardWord(outletId);
  const online = useOnlineOrders();
  // The object stays the same while its values do, and the memo for `nav` in `Tablet` relies on
  // that. A new count has to go into the object and into the list of dependencies, or the frames
  // keep showing the old one.
  return useMemo(
    () => ({ newOrders, parked, timeUp, boardWord, online }),
    [newOrders, parked, timeUp, boardWord, online],
  );
}

/**
 * Worked out anew only when the outlet changes, so that `kind` can itself stand in a list of
 * dependencies.
 */
const useShellKind = () => {
  const outlet = useTillOutlet();
  return useMemo(() => shellKindFor(outlet), [outlet]);
};

/**
 * The notices are a list apart from the tablet's: `OutboxStuckBanner` and
 * `HeldNotificationsBanner` stand only here, and `OneNotice` wraps them all. A banner meant for
 * both frames has to be added in both places, with the inset of each.
 */
function Phone() {
  const t = useT();
  const kind = useShellKind();
  const waiting = useWaiting();
  return (
    <PhoneFrame
      views={useTillViews()}
      tabs={kind.tabs(t, waiting)}
      moreGroups={kind.moreGroups(t)}
      header={usePhoneHeader()}
      footBar={useHasFootBar()}
      notice={
        <OneNotice>
          <KitchenPrintFailedBanner inset="phone" />
          <SiteRequestsBanner inset="phone" />
          <QrisToReturnBanner inset="phone" />
          <LeftDepositsBanner inset="phone" />
          <StoppedNotice inset="phone" />
          <LatePrintsBanner inset="phone" />
          <OutboxStuckBanner inset="phone" onOpen={() => openView('sinkron')} />
          <CloseReminder inset="phone" />
          <HeldNotificationsBanner inset="phone" />
          <MattersBanner inset="phone" />
        </OneNotice>
      }
      profile={
        <>
          <PhoneProfile />
          <SetupReminder />
        </>
      }
    />
  );
}

function Tablet() {
  const can = useRights();
  const canWithPin = useRightsWithPin();
  const waiting = useWaiting();
  const kind = useShellKind();
  const views = useTillViews();
  // Rights reach the navigation only through a new `can` or `canWithPin`, as the gates are worked
  // out in here. A render that changes neither these nor the kind nor the counts hands the frame
  // the same `nav`.
  const nav = useMemo(() => {
    // Menu and bundles hang on one right, so whoever has it gets both. For the reports, a single
    // one of the listed rights is enough.
    const gates = {
      menuEdit: can('menu.item.edit'),
      bundleManage: can('menu.item.edit'),
      promoManage: can('promotion.manage'),
      // Whoever opens the shop takes the milk in; a manager agrees to it.
      stockManage: canWithPin('inventory.adjust'),
      rentalSettings: can('rental.config.manage'),
      reportsAny: REPORT_ENTRY_CAPS.some(can),
    };
    return kind.nav(gates, waiting);
  }, [can, canWithPin, kind, waiting]);
  const notice = (
    <>
      <KitchenPrintFailedBanner inset="tabletStage" />
      <SiteRequestsBanner inset="tabletStage" />
      <QrisToReturnBanner inset="tabletStage" />
      <LeftDepositsBanner inset="tabletStage" />
      <StoppedNotice inset="tabletStage" />
      <LatePrintsBanner inset="tabletStage" />
      <CloseReminder inset="tabletStage" />
      <MattersBanner inset="tabletStage" />
    </>
  );
  // `useShownView` gets the very views and navigation that the frame gets, so the bar and the
  // frame go by the same entries.
  return (
    <TabletFrame
      views={views}
      nav={nav}
      bar={<TillBar view={useShownView(views, nav)} nav={nav} />}
      notice={notice}
      drawer={drawerCard}
    />
  );
}
