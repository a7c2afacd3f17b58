/*
 * Puts a group of options into one line: a badge if a choice is required, how many may be taken,
 * then the names of its options.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { minimumOf } from '@meradin/domain/options/selection';
import type { ModifierGroup } from '@meradin/wire/catalog/items';
import type { Translate } from '../../../i18n/translate';

/** How many a guest takes, and of what. */
export function groupSummary(group: ModifierGroup, t: Translate, locale: string): string {
  const { selection_max: max, modifiers } = group;
  const rule =
    max > 1 ? t('phone.itemEditor.mod.summaryMulti', { max }) : t('phone.itemEditor.mod.summarySingle');
  const isRequired = minimumOf(group) > 0 && t('phone.itemEditor.mod.requiredBadge');
  const names = modifiers.map(({ name_localized }) => pickLocalized(name_localized, locale, ''));
  // A false badge and an empty list of names both drop out here, so no separator is left standing
  // alone.
  return [isRequired, rule, names.filter(Boolean).join(', ')].filter(Boolean).join(' · ');
}
