import { type ComponentType, Suspense, useEffect } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { getPairing } from './api/device/pairing';
import { preload } from './api/preload';
import { I18nProvider } from './i18n/I18nProvider';
import { loadTexts } from './i18n/translate';
import { ScanField } from './kit/scan/ScanField';
import { ToastProvider } from './kit/toast/ToastProvider';
import { kitchenStart } from './kitchenDisplay/kitchenStart';
import { BrowserLayout } from './platform/BrowserLayout';
import { useFontsReady } from './platform/fonts';
import { CrossUserDiscardGuard } from './session/CrossUserDiscardGuard';
import { ClosedBusinessPanel, ClosingWatch } from './session/closed/ClosedBusinessPanel';
import { account } from './session/gate/accountPart';
import { gateSlots } from './session/gate/gateSlots';
import { SessionEnd } from './session/gate/SessionEnd';
import { setupSlots } from './session/signin/setup/setupSlots';
import { welcomeSlot } from './session/welcome/welcomeSlot';
import { LaterScreen, screenCode } from './shell/boot/LaterScreen';
import { useStorageOpen } from './shell/boot/openStorage';
import { PrefetchSheets } from './shell/boot/PrefetchSheets';
import type { RootParts } from './shell/boot/rootParts';
import { ClockNotice } from './shell/notices/ClockNotice';
import { Root } from './shell/Root';
import { SaveGuard } from './sync/SaveGuard';

// The parts of the kit on pages of their own. A release build leaves out what stands behind `__DEV__`.
const Gallery =
  __DEV__ && /[?&]gallery/.test(globalThis.location?.search) && require('./gallery/Gallery').Gallery;

/** Not needed to sign in: a new device shows its first screen sooner without it. */
async function laterParts() {
  const [parts] = await Promise.all([import('./screens/laterParts'), loadTexts()]);
  parts.updates().takeUpdates();
  return parts;
}
const tillCode = screenCode(async () => {
  const { Till, startBell } = (await laterParts()).till();
  startBell();
  return Till;
});
const Till = () => <LaterScreen code={tillCode} />;
preload.sheets.push(tillCode.load);
const kitchenCode = screenCode(async () => (await laterParts()).kitchenDisplay().KitchenDisplay);

/** Draws nothing, and so may come with the till. */
const unseen = (name: 'GuestOrders' | 'SiteRequestNews' | 'LatePrints' | 'MenuNews') =>
  withoutPlaceholder(async () => (await laterParts()).till()[name]);

function withoutPlaceholder(read: () => Promise<ComponentType>) {
  const code = screenCode(read);
  return () => (
    <Suspense fallback={null}>
      <LaterScreen code={code} />
    </Suspense>
  );
}

const clockGateChip = withoutPlaceholder(async () => (await laterParts()).clockGateChip().ClockGateChip);
gateSlots.exits.push(
  withoutPlaceholder(async () => (await laterParts()).pinKitchenModeEntry().PinKitchenModeEntry),
  clockGateChip,
);

gateSlots.phoneExits.push(clockGateChip);
gateSlots.shiftExits.push(
  withoutPlaceholder(async () => (await laterParts()).myClassesChip().MyClassesChip),
  withoutPlaceholder(async () => (await laterParts()).refusedAtGate().RefusedAtGate),
  withoutPlaceholder(async () => (await laterParts()).till().ReportsChip),
);

// The receipt beside the sign-up and the pictures in it come once there is time for them.
setupSlots.Preview = withoutPlaceholder(async () => (await laterParts()).till().SignupPreview);
setupSlots.loadPicture = async () => (await laterParts()).till().KnownPicture;

welcomeSlot.load = async () => (await laterParts()).welcome().Introduction;

/** One line for each subject that takes part in the start. */
const parts: RootParts = {
  account,
  kitchen: { ...kitchenStart, Display: () => <LaterScreen code={kitchenCode} /> },
  activities: {
    prefetchCashierSheets: PrefetchSheets,
    sessionExpiredRedirect: SessionEnd,
    suspensionProbe: ClosingWatch,
    businessSuspendedPanel: ClosedBusinessPanel,
    guestOrders: unseen('GuestOrders'),
    siteRequests: unseen('SiteRequestNews'),
    latePrints: unseen('LatePrints'),
    menuNews: unseen('MenuNews'),
  },
  Till,
};

export const App = () => (
  <BrowserLayout>
    <Program />
  </BrowserLayout>
);

function Program() {
  const fontsReady = useFontsReady();
  const storageOpen = useStorageOpen();
  useEffect(() => {
    // A till goes straight on with selling. Without its code React would draw a placeholder first, and keep it.
    if (storageOpen && getPairing()) tillCode.load().catch(() => undefined);
  }, [storageOpen]);
  if (!fontsReady || !storageOpen) return null;
  return (
    <SafeAreaProvider>
      <I18nProvider>
        <ToastProvider>
          <ScanField />
          {Gallery ? <Gallery /> : <Root parts={parts} />}
          <CrossUserDiscardGuard />
          <SaveGuard />
          <ClockNotice />
        </ToastProvider>
      </I18nProvider>
    </SafeAreaProvider>
  );
}
