import Type, { type Static } from 'typebox';
import { Outlet } from '../outlet/outlets.ts';

/** What the steps of the setup are called. */
export const ONBOARDING_STEP = /^[a-z0-9_]{1,64}$/;

export const OnboardingStep = Type.Object({ step: Type.String() });
export const OnboardingEnd = Type.Object({
  /** Left before its end. */
  exited: Type.Optional(Type.Boolean()),
});

export const TypeSetupRequest = Type.Object({
  business_type: Type.String({ minLength: 1, maxLength: 100 }),
  /** Adds only what the outlet never had: what its owner has switched off stays off. */
  resume: Type.Optional(Type.Boolean()),
});
export type TypeSetupRequest = Static<typeof TypeSetupRequest>;

export const TypeSetupAnswer = Type.Object({
  outlet: Outlet,
  /** Steps that did not work. Here all of them work, or the request is refused. */
  type_setup: Type.Object({ failed: Type.Array(Type.String()) }),
});
export type TypeSetupAnswer = Static<typeof TypeSetupAnswer>;
