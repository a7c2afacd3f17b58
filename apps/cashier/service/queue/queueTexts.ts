/*
 * Puts queue entries and wait estimates into words in the current locale. The hook reads staff and
 * catalogue and returns plain functions that close over them and over `nowMs`, so an arrival text
 * grows older only when the caller renders again with a later time.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { QueueEntry } from '@meradin/domain/service/queue';
import { roundEta, type WaitEstimate } from '@meradin/domain/service/queueTimes';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { timeSpan } from '../../kit/format/timeSpan';
import { staffDisplayName, useServiceStaff } from '../people/useServiceStaff';

const DAY_MIN = 24 * 60;

/** How the queue is told to people. */
export function useQueueTexts(nowMs: number) {
  const t = useT();
  const locale = useLocale();
  const { staff } = useServiceStaff();
  const { knownItemsById } = useCatalog();
  const nameOf = staffDisplayName(staff);
  return {
    nameOf: ({ customer_name }: Pick<QueueEntry, 'customer_name'>) => customer_name || t('queue.noName'),
    /** "Potong dewasa, minta Andi" */
    wish({ wanted_item_ids, wanted_staff_id }: QueueEntry): string {
      // Ids the catalogue doesn't know are left out; if none is known, the text is the same as for
      // no wish at all.
      const items = wanted_item_ids.flatMap((id) => {
        const item = knownItemsById.get(id);
        return item ? pickName(item, locale) : [];
      });
      // This `nameOf` is the staff lookup from above, not the returned method of the same name.
      const whom = wanted_staff_id
        ? t('queue.wantsTpl', { name: nameOf(wanted_staff_id, '') })
        : t('queue.anybody');
      return [items.join(' + ') || t('queue.noWish'), whom].join(', ');
    },
    wait(estimate: WaitEstimate | null | undefined): string {
      // Where nobody is listed, nobody is off either.
      if (!estimate) return staff.length > 0 ? t('queue.noOne') : '';
      // Comes before the minutes, so an overdue estimate never shows a number.
      if (estimate.overdue) return t('queue.overdue');
      const n = roundEta(estimate.waitMin);
      return n === 0 ? t('queue.now') : t('queue.inTpl', { time: timeSpan(n, t) });
    },
    since({ joined_at, business_date }: QueueEntry): string {
      // Whole minutes, rounded down: 59 seconds give 0, and a `joined_at` slightly ahead of
      // `nowMs` gives a negative number; both read as just arrived.
      const n = Math.floor((nowMs - Date.parse(joined_at)) / 60_000);
      // From exactly 1440 minutes on, the day is told instead. It is the entry's business day,
      // which needn't be the calendar day of `joined_at`.
      if (n >= DAY_MIN) return t('queue.arrivedOnTpl', { day: dayLabel(business_date, locale) });
      return n < 1 ? t('queue.justArrived') : t('queue.arrivedTpl', { time: timeSpan(n, t) });
    },
  };
}
