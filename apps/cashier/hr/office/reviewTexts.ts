import { shortName } from '@meradin/domain/text/shortName';
import type { PunchKind } from '@meradin/wire/hr/attendance';
import type { ReviewItem } from '@meradin/wire/hr/hours';
import type { Translate } from '../../i18n/translate';

/** The end of a break that nobody tapped. */
export const missingEnd = ({ punch_kind }: Pick<ReviewItem, 'punch_kind'>) =>
  punch_kind === 'break_start' ? 'break_end' : 'break_start';

/** What is saved with the typed time: hours of work, or a break. */
export const saveLabel = (kind: PunchKind, time: string, t: Translate): string =>
  t(kind === 'in' || kind === 'out' ? 'hr.review.saveTpl' : 'hr.review.saveBreakTpl', { time });

export function reviewTitle(item: ReviewItem, t: Translate): string {
  const about = item.kind === 'half_break' ? missingEnd(item) : item.kind;
  return t(`hr.review.${about}`, { name: item.name ? shortName(item.name) : '' });
}

/** What is wrong, in one sentence, and the time that is known. */
export function reviewSentence(
  item: ReviewItem,
  t: Translate,
  clock: (at: string | null) => string,
): { title: string; sub: string } {
  const title = reviewTitle(item, t);
  if (item.kind === 'delete_face') return { title, sub: t('hr.review.deleteFaceSub') };
  const kind = item.punch_kind ?? 'in';
  return { title, sub: `${t(`hr.kind.${kind}`)} ${clock(item.at)}` };
}
