import { rentalTargetSummary, targetsFromStored } from '@meradin/domain/promo/draft/rentalTargets';
import type { RentalConfig } from '@meradin/domain/rental/config';
import type { Promotion } from '@meradin/wire/promo/promotions';
import type { Translate } from '../../i18n/translate';

/** Of an offer on played time: where it holds. */
export function timeSummary(
  { scope, targets = [] }: Promotion,
  setup: RentalConfig | null,
  t: Translate,
): string {
  if (scope !== 'rental_time') return '';
  const names = setup ? rentalTargetSummary(targetsFromStored(targets), setup).names : [];
  return [t('promoManage.facet.time'), names.join(', ')].filter(Boolean).join(': ');
}
