import type { BusinessGroup } from '@meradin/domain/outlet/businessType';
import { useT } from '../../../i18n/I18nProvider';

/** From "what do you run?" to the first sale. The first belongs to the sign-up, the others follow it. */
export const SETUP_STEPS = ['account', 'profile', 'type', 'sell', 'menu', 'team'] as const;

export function useSetupSteps(group: BusinessGroup): string[] {
  const t = useT();
  return SETUP_STEPS.map((step) =>
    t(step === 'menu' && group !== 'fnb' ? `setupSteps.menu.${group}` : `setupSteps.${step}`),
  );
}
