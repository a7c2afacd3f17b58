/*
 * Puts together what a signed-in person works with: the shell behind the shift gate, and next to
 * it the guides, sheets and notices that the gate doesn't wrap. During the first render, before
 * any child is drawn, it picks the view to start in from the person's rights, the outlet and the
 * menu. Two places of the empty till are filled earlier still, as the module loads.
 */
import { useState } from 'react';
import { onCustomerLinkDropped } from '../api/customers/customerLink';
import { getTillOutlet, useTillOutlet } from '../api/outlet/useTillOutlet';
import { onReceiptPhotoNotQueued, RECEIPT_PHOTO_QUEUE_CAP } from '../api/payment/commitReceiptPhoto';
import { showFirstTiles } from '../catalog/catalogStore';
import { hasMenu } from '../catalog/hasMenu';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { KitchenPrinting } from '../kitchen/KitchenPrinting';
import { MenuBookHost } from '../menuBook/MenuBookHost';
import { SetupReminder } from '../onboarding/checklist/SetupReminder';
import { FirstSaleGuide } from '../onboarding/firstSale/FirstSaleGuide';
import { TabletTip } from '../onboarding/firstSale/TabletTip';
import { TaxQuestionHost } from '../onboarding/tax/TaxQuestionHost';
import { SetupHost } from '../onboarding/wizard/SetupHost';
import { PrintNotices } from '../printer/PrintNotices';
import { opensOnMeja } from '../rental/opensOnMeja';
import { AskedManager } from '../session/approval/AskedManager';
import { AskedOverLimit } from '../session/approval/owner/AskedOverLimit';
import { useCan } from '../session/permissions/useCan';
import { useSession } from '../session/SessionContext';
import { useRememberDeviceVertical } from '../session/welcome/deviceFlags';
import { startView } from '../shell/currentView';
import { emptyTillSlot } from '../shell/emptyTillSlot';
import { CustomerLinkDroppedNotice, ReceiptPhotoNotQueuedNotice } from '../shell/notices/EventToasts';
import { DrawerHost } from '../shift/movements/DrawerHost';
import { ShiftGate } from '../shift/ShiftGate';
import { SiteRequestsSheet } from '../siteRequests/SiteRequestsSheet';
import { GuestMenuHost } from '../tableMode/guestMenu/GuestMenuHost';
import { MenuCoach } from '../tableMode/guestMenu/MenuCoach';
import { HandBack } from '../tableMode/HandBack';
import { HandOverHost } from '../tableMode/handOver/HandOverHost';
import { TableMode } from '../tableMode/TableMode';
import { ServingGuest } from '../till/ServingGuest';
import { TillShell } from './TillShell';

// Filled at load, and so before `Till` can render an empty till that would look for them.
emptyTillSlot.Reminder = SetupReminder;
emptyTillSlot.FirstSale = FirstSaleGuide;

/** What a person reaches with their PIN. */
export function Till() {
  const { staffId } = useSession().session;
  const isPhone = useIsPhone();
  useRememberDeviceVertical(useTillOutlet()?.vertical);
  const sells = useCan('sales.order.create');
  // Somebody who may both sell and read the accounts counts as a seller here, and starts like one.
  const onlyReads = useCan('report.accounting.view') && !sells;
  // Before anything is drawn.
  useState(() => {
    // A state initializer runs in the first render, ahead of the children. An effect would come
    // after them, and they would be drawn once with the view from before. The outlet and the menu
    // are read at this moment only, so a menu that arrives later moves nobody to another view.
    const playsFirst = opensOnMeja(getTillOutlet(), { isPhone, hasMenu: hasMenu() });
    // Reading goes first: who only reads starts in 'laporan' even where `playsFirst` holds. With
    // undefined, the choice is left to `startView`.
    const first = onlyReads ? 'laporan' : playsFirst ? 'meja' : undefined;
    startView(staffId, first);
    showFirstTiles();
  });
  // What stands after the gate is mounted whatever the gate shows. Something that must wait for a
  // shift belongs inside it.
  return (
    <>
      <ShiftGate>
        <TillShell />
        <DrawerHost />
        <HandOverHost />
        <HandBack />
      </ShiftGate>
      <MenuCoach />
      <GuestMenuHost />
      <MenuBookHost />
      <TableMode />
      <SiteRequestsSheet />
      <TaxQuestionHost />
      <SetupHost />
      <TabletTip />
      <AskedManager />
      <AskedOverLimit />
      <ServingGuest />
      <PrintNotices />
      <KitchenPrinting />
      <CustomerLinkDroppedNotice subscribe={onCustomerLinkDropped} />
      <ReceiptPhotoNotQueuedNotice subscribe={onReceiptPhotoNotQueued} capacity={RECEIPT_PHOTO_QUEUE_CAP} />
    </>
  );
}
