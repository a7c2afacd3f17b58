import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react';
import { type DevicePairing, getPairing, subscribePairing } from '../../api/device/pairing';
import { useT } from '../../i18n/I18nProvider';
import { LoadingSplash } from '../../kit/LoadingSplash';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useStaffSession } from '../staffSession';
import { findWorkplace } from '../workplace/findWorkplace';
import { WorkplaceGate } from '../workplace/WorkplaceGate';
import { CreatePinBody } from './CreatePinBody';
import { Login } from './Login';
import { type GateEntry, openGate } from './openGate';
import { PinScreen } from './PinScreen';
import { SignedInTill } from './SignedInTill';
import { useSignOut } from './useSignOut';

/** Stands before the till of a signed-in account: first an outlet, then a person with a PIN. */
export function AuthGate({ children }: { children: ReactNode }) {
  const t = useT();
  const pairing = useSyncExternalStore(subscribePairing, getPairing, getPairing);
  const session = useStaffSession();
  const [opened, setOpened] = useState<{ pairing: DevicePairing; entry: GateEntry } | null>(null);

  useEffect(() => {
    if (!pairing) {
      void findWorkplace();
      return;
    }
    let isGone = false;
    void openGate(pairing).then((entry) => !isGone && setOpened({ pairing, entry }));
    return () => {
      isGone = true;
    };
  }, [pairing]);

  if (pairing && opened?.pairing !== pairing) return <LoadingSplash label={t('shell.starting')} />;
  if (pairing && session) return <SignedInTill session={session}>{children}</SignedInTill>;
  return <Gate startsWith={opened?.entry ?? 'pin'} isPaired={pairing !== null} />;
}

function Gate({ startsWith, isPaired }: { startsWith: GateEntry; isPaired: boolean }) {
  const isPhone = useIsPhone();
  const [entry, setEntry] = useState(startsWith);
  const { signOut, sheets } = useSignOut('gate');
  const Faces = isPhone ? PinScreen : Login;
  return (
    <>
      {!isPaired ? (
        <WorkplaceGate onSignOut={signOut} />
      ) : entry === 'createPin' ? (
        <CreatePinBody
          onBack={startsWith === 'pin' ? () => setEntry('pin') : undefined}
          onSignOut={signOut}
        />
      ) : (
        <Faces onCreatePin={() => setEntry('createPin')} onSignOut={signOut} />
      )}
      {sheets}
    </>
  );
}
