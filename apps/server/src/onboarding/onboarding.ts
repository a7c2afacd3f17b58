/*
 * Keeps track of how far a business has come with its setup, and gives an outlet its type. The
 * first two routes write to the tenant alone; the third leaves the work to `chooseType` and
 * answers with the outlet it returns. All of them ask for the same permission.
 */
import {
  ONBOARDING_STEP,
  OnboardingEnd,
  OnboardingStep,
  TypeSetupAnswer,
  TypeSetupRequest,
} from '@meradin/wire/onboarding/onboarding';
import { tenants } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { chooseType } from '../outlet/chooseType.ts';
import { outletOf, outlets } from '../outlet/outlets.ts';

const who = { can: 'settings.outlet.vertical' } as const;
const tells = 'settings_changed';

export const onboardingRoutes = resource('onboarding', (route) => {
  route.post('/v1/onboarding/step', { who, body: OnboardingStep }, ({ db, tenantId, body: { step } }) => {
    if (!ONBOARDING_STEP.test(step)) refuse(422, 'onboarding_step_invalid');
    db.update(tenants, tenantId, { onboarding_step: step });
  });

  route.post('/v1/onboarding/complete', { who, tells, body: OnboardingEnd }, ({ db, tenantId, now }) => {
    // Another device may have ended it earlier.
    const { onboarding_completed_at } = db.get(tenants, tenantId);
    // Only the first call writes, so the time stays that of the first ending, and a repeated call
    // succeeds without changing it.
    if (!onboarding_completed_at) db.update(tenants, tenantId, { onboarding_completed_at: now });
  });

  route.post(
    '/v1/outlets/:outlet_id/type-setup',
    { who, tells, body: TypeSetupRequest, answer: TypeSetupAnswer },
    (call) => {
      const { db, params, body } = call;
      // The body goes along whole, since it can say more than the type, such as `resume`.
      const outlet = chooseType(call, db.get(outlets, params.outlet_id), body.business_type, body);
      return { outlet: outletOf(db, outlet), type_setup: { failed: [] } };
    },
  );
});
