import type { RootParts } from '../../shell/boot/rootParts';
import { readSession } from '../merchantSession';
import { SignIn } from '../signin/SignIn';
import { takeSignupLink } from '../signin/signupLink';
import { AuthGate } from './AuthGate';

export const account: NonNullable<RootParts['account']> = {
  readSession,
  takeSignupLink,
  SignIn,
  Gate: AuthGate,
};
