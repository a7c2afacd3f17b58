import { createContext, useContext } from 'react';
import type { StaffPinSession } from './types';

/** What the gate gives to every screen below it. */
export interface SessionValue {
  /** Who works the till. */
  session: StaffPinSession;
  /** Signs the till out of a device that has been paired as a kitchen display. */
  signOutForKitchen: () => Promise<void>;
}

/** Null where no gate stands above the screen. */
export const SessionContext = createContext<SessionValue | null>(null);

export function useSession(): SessionValue;
export function useSession(options: { optional?: boolean }): SessionValue | null;
export function useSession({ optional = false }: { optional?: boolean } = {}): SessionValue | null {
  const value = useContext(SessionContext);
  if (!value && !optional) throw new Error('useSession must be used inside <AuthGate>');
  return value;
}
