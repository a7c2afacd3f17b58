/*
 * Puts a choice's least and most picks into one translated phrase.
 */
import type { PickRule } from '@meradin/domain/catalog/bundleSlot';
import type { Translate } from '../../../i18n/translate';

export function pickRangeLabel(t: Translate, { minPick: min, maxPick: max }: PickRule): string {
  // Tested first, so 2 to 2 reads as exactly 2.
  if (min === max) return t('bundles.pickExactTpl', { n: max });
  return min === 0 ? t('bundles.pickUpToTpl', { max }) : t('bundles.pickRangeTpl', { min, max });
}
