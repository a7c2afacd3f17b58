import type { ComponentType, ReactNode } from 'react';
import type { AppLang } from '../../i18n/lang';
import type { BootActivities } from './bootPhase';

/** The binding of a kitchen display, as far as the start needs it. */
export interface KitchenBinding {
  token: string;
  tenantId: string;
}

export interface SignupLink {
  lang: AppLang | null;
  /** Puts what the link knows into the sign-up form. */
  prefill: () => void;
}

/**
 * What the subjects bring to the root: each offers its record, and `App.tsx` names it in one line.
 * A read rejects when the storage failed, and is then tried again: one hiccup must not sign a till out.
 */
export interface RootParts {
  account?: {
    readSession: () => Promise<object | null>;
    /** Whether people may enter with their PINs though the account's session has ended. */
    isOpenTill?: () => Promise<boolean>;
    consumeSignupDeepLink?: () => SignupLink | null;
    /** The screens of a device without an account; they call `enterPhase('in')` at the end. */
    SignIn: ComponentType<{ opensSignup: boolean }>;
    /** Decides who works at the till, and draws it once someone does. */
    Gate: ComponentType<{ children: ReactNode }>;
  };
  kitchen?: {
    loadPairing: () => Promise<KitchenBinding | null>;
    Display: ComponentType;
    /** Where the code is typed; it calls `enterPhase('kitchen')` at the end. */
    Pairing: ComponentType;
  };
  onboarding?: {
    isPending: () => Promise<boolean>;
    refresh: () => Promise<unknown>;
  };
  /** They stand beside the screens: most draw nothing, and one covers everything when it must. */
  activities?: Partial<Record<Exclude<keyof BootActivities, 'mountAuthGate'>, ComponentType>>;
  Till: ComponentType;
}
