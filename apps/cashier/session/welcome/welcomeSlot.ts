import type { ComponentType } from 'react';

export interface WelcomeProps {
  onSignIn: () => void;
  onSignUp: () => void;
}

/** What a new phone is shown first isn't needed to sign in, and comes with the till. */
export const welcomeSlot: { load: (() => Promise<ComponentType<WelcomeProps>>) | null } = { load: null };
