import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react';
import { getPairing, subscribePairing } from '../../api/device/pairing';
import { useT } from '../../i18n/I18nProvider';
import { LoadingSplash } from '../../kit/LoadingSplash';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { enterPhase } from '../../shell/boot/rootState';
import { clearSession } from '../merchantSession';
import { signOut, useStaffSession } from '../staffSession';
import { findWorkplace } from '../workplace/findWorkplace';
import { WorkplaceGate } from '../workplace/WorkplaceGate';
import { Login } from './Login';
import { type GateEntry, openGate } from './openGate';
import { SignedInTill } from './SignedInTill';

/** Stands before the till of a signed-in account: first an outlet, then a person with a PIN. */
export function AuthGate({ children }: { children: ReactNode }) {
  const t = useT();
  const isPhone = useIsPhone();
  const pairing = useSyncExternalStore(subscribePairing, getPairing, getPairing);
  const session = useStaffSession();
  const [opened, setOpened] = useState<{ outletId: string; entry: GateEntry } | null>(null);

  useEffect(() => {
    if (!pairing) {
      void findWorkplace();
      return;
    }
    let isGone = false;
    void openGate(pairing).then((entry) => !isGone && setOpened({ outletId: pairing.outletId, entry }));
    return () => {
      isGone = true;
    };
  }, [pairing]);

  async function leaveAccount() {
    await signOut().catch((error) => console.warn('gate: something of the session stayed', error));
    await clearSession().catch((error) => console.warn('gate: the account record stayed', error));
    enterPhase('out');
  }

  if (!pairing) return <WorkplaceGate onSignOut={() => void leaveAccount()} />;
  if (opened?.outletId !== pairing.outletId) return <LoadingSplash label={t('shell.starting')} />;
  if (session) return <SignedInTill session={session}>{children}</SignedInTill>;
  return isPhone ? (
    <Login onSignOut={() => void leaveAccount()} />
  ) : (
    <Login onSignOut={() => void leaveAccount()} />
  );
}
