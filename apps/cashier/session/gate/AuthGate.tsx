/*
 * Decides what stands between a signed-in account and the till. Without a pairing it starts the
 * search for a workplace and shows the workplace gate. With one it asks openGate how to begin, and
 * shows a splash until the answer for that very pairing has come. A staff session then lets the
 * children through; without one the gate shows the PIN faces or the form for a first PIN.
 */
import { screenVertical } from '@meradin/domain/outlet/vertical';
import { type ReactNode, useEffect, useState } from 'react';
import type { DevicePairing } from '../../api/device/pairing';
import { useTillOutlet, useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { LoadingSplash } from '../../kit/LoadingSplash';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { expectScans } from '../../kit/scan/scanListeners';
import { useFirstScreen } from '../../platform/firstScreen';
import { getSession } from '../merchantSession';
import { enterAsOwner, useStaffSession } from '../staffSession';
import { findWorkplace } from '../workplace/findWorkplace';
import { WorkplaceGate } from '../workplace/WorkplaceGate';
import { CreatePinBody } from './CreatePinBody';
import { Login } from './Login';
import { type GateEntry, openGate } from './openGate';
import { PinScreen } from './PinScreen';
import { clearPinAskAfterSignIn } from './pinAsk';
import { SignedInTill } from './SignedInTill';
import { useSignOut } from './useSignOut';

/** Stands before the till of a signed-in account: first an outlet, then a person with a PIN. */
export function AuthGate({ children }: { children: ReactNode }) {
  const t = useT();
  const pairing = useTillPairing();
  const session = useStaffSession();
  const isShop = screenVertical(useTillOutlet()?.vertical) === 'retail';
  // A code that comes before the PIN would press the first button there.
  useEffect(() => (isShop ? expectScans() : undefined), [isShop]);
  // The pairing is kept beside its entry, so an answer that belongs to a former pairing can be
  // told apart and isn't used.
  const [opened, setOpened] = useState<{ pairing: DevicePairing; entry: GateEntry } | null>(null);

  useEffect(() => {
    if (!pairing) {
      void findWorkplace();
      return;
    }
    // Set by the cleanup when the pairing changes or the gate goes away. A late answer from
    // openGate is then dropped instead of replacing a newer one.
    let isGone = false;
    void openGate(pairing).then((entry) => !isGone && setOpened({ pairing, entry }));
    return () => {
      isGone = true;
    };
  }, [pairing]);

  // The start's decision counts once: whoever finds a locked till needs a PIN.
  if (session && opened && opened.entry !== 'pin') setOpened({ ...opened, entry: 'pin' });
  // Compared by identity: right after a change of pairing the state still holds the old one, and
  // the splash covers that gap.
  if (pairing && opened?.pairing !== pairing) return <LoadingSplash label={t('shell.starting')} />;
  if (pairing && session) return <SignedInTill session={session}>{children}</SignedInTill>;
  return <Gate startsWith={opened?.entry ?? 'pin'} isPaired={pairing !== null} />;
}

/** The next start decides anew whether the owner needs one. */
async function skipPin(): Promise<void> {
  // A failure here is swallowed, so it can't keep the owner out. Without a stored account nothing
  // happens and the gate stays.
  await clearPinAskAfterSignIn().catch(() => undefined);
  const account = await getSession();
  if (account) enterAsOwner(account);
}

function Gate({ startsWith, isPaired }: { startsWith: GateEntry; isPaired: boolean }) {
  useFirstScreen();
  const isPhone = useIsPhone();
  // The prop only seeds this state. A new pairing still gets its own entry, because the splash in
  // between unmounts the gate.
  const [entry, setEntry] = useState(startsWith);
  const { signOut, sheets } = useSignOut('gate');
  const Faces = isPhone ? PinScreen : Login;
  return (
    <>
      {!isPaired ? (
        <WorkplaceGate onSignOut={signOut} />
      ) : entry === 'createPin' ? (
        <CreatePinBody
          onBack={startsWith === 'createPin' ? undefined : () => setEntry(startsWith)}
          onSignOut={signOut}
        />
      ) : (
        <Faces
          onCreatePin={() => setEntry('createPin')}
          onSkip={entry === 'pinOnce' ? () => void skipPin() : undefined}
          onSignOut={signOut}
        />
      )}
      {sheets}
    </>
  );
}
