import type { RootParts } from '../../shell/boot/rootParts';
import { readSession } from '../merchantSession';
import { LoginScreen } from '../signin/LoginScreen';
import { consumeSignupDeepLink } from '../signin/signupLink';
import { AuthGate } from './AuthGate';

export const account: NonNullable<RootParts['account']> = {
  readSession,
  consumeSignupDeepLink,
  SignIn: LoginScreen,
  Gate: AuthGate,
};
