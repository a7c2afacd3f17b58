import { shortName } from '@meradin/domain/text/shortName';
import type { ReviewItem } from '@meradin/wire/hr/hours';
import type { Translate } from '../../i18n/translate';

/** What is wrong, in one sentence, and the time that is known. */
export function reviewSentence(
  item: ReviewItem,
  t: Translate,
  clock: (at: string | null) => string,
): { title: string; sub: string } {
  const title = t(`hr.review.${item.kind}`, { name: item.name ? shortName(item.name) : '' });
  if (item.kind === 'delete_face') return { title, sub: t('hr.review.deleteFaceSub') };
  const kind = item.punch_kind ?? 'in';
  return { title, sub: `${t(`hr.kind.${kind}`)} ${clock(item.at)}` };
}
