import { businessTypeBySlug, outletGroup, ownTypeWord } from '@meradin/domain/outlet/businessType';
import { businessTypeLabelKey } from '@meradin/domain/outlet/businessTypeNames';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Translate } from '../i18n/translate';

/** What an outlet is, in a word: its type, what its owner has written, or else its kind. */
export function typeNameOf(outlet: Outlet, t: Translate): string {
  const known = businessTypeBySlug(outlet.business_type);
  if (known) return t(businessTypeLabelKey(known.slug));
  return ownTypeWord(outlet.business_type) ?? t(`businessKind.${outletGroup(outlet)}`);
}
