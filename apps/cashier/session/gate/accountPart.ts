/*
 * Bundles the session functions and the two account screens into the one object that the shell's
 * `RootParts` type asks for.
 */
import type { RootParts } from '../../shell/boot/rootParts';
import { isOpenTill, readSession } from '../merchantSession';
import { consumeSignupDeepLink } from '../signin/signupLink';
import { FirstStart } from '../welcome/FirstStart';
import { AuthGate } from './AuthGate';

export const account: NonNullable<RootParts['account']> = {
  readSession,
  isOpenTill,
  consumeSignupDeepLink,
  SignIn: FirstStart,
  Gate: AuthGate,
};
