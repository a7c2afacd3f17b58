import { builtInTier } from '@meradin/domain/customers/tiers';
import type { Translate } from '../../i18n/translate';

/** "Gold", or what the business calls its own kind of member. */
export function tierText(t: Translate, raw: string | null | undefined): string {
  const tier = builtInTier(raw);
  return tier ? t(`tier.${tier}`) : (raw ?? '').trim();
}
