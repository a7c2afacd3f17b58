/*
 * Gathers all that the course screens need into one value: the outlet's course list, the
 * catalogue, taxes, settings, the day and the sales still in the outbox. The hook follows the list
 * while mounted, turns the rest into facts and lets payersOf work out the debts from them. The
 * result is memoised, so it changes only when one of its sources does.
 */
import { checkinNavShown } from '@meradin/domain/outlet/serviceFeatures';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { CourseEnrolment, CourseGroup, UnnamedFee } from '@meradin/wire/courses/courses';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { followCourses, peekCourses, refreshCourses, subscribeCourses } from '../api/courses/courses';
import { listOwnEntries } from '../api/outbox/queue/counts';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { useOutboxValue } from '../api/outbox/useOutboxValue';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useTillTenant } from '../api/outlet/useTillTenant';
import { emptyCart } from '../cart/cart';
import { useCatalog } from '../catalog/useCatalog';
import { useLocale } from '../i18n/I18nProvider';
import { useMemberSettings } from '../membership/members/useMemberSettings';
import { taxContextForCart } from '../order/taxContext';
import { useMinuteNow } from '../sync/useMinuteNow';
import { type CourseFacts, type Payer, payersOf, pendingMonths } from './payerBills';

/**
 * These empty lists live outside the hook so that they stay the same array from one render to the
 * next; a new one each time would look like a change.
 */
const NO_ENTRIES: readonly OutboxEntry[] = [];
const NOBODY: readonly CourseEnrolment[] = [];
const NO_FEES: readonly UnnamedFee[] = [];
const NO_GROUPS: readonly CourseGroup[] = [];

export interface Courses {
  /**
   * Worked out from this outlet's enrolments alone; those of other outlets are only in the longer
   * list below.
   */
  payers: readonly Payer[];
  enrolments: readonly CourseEnrolment[];
  /** With those of the other outlets: a mother pays where she is. */
  everywhere: readonly CourseEnrolment[];
  groups: readonly CourseGroup[];
  unnamed: readonly UnnamedFee[];
  reminded: Readonly<Record<string, string>>;
  facts: CourseFacts;
  /**
   * False until a list has arrived. The lists are empty until then too, so only this tells nobody
   * enrolled from not loaded yet.
   */
  isKnown: boolean;
  reload: () => void;
}

/** Who takes part in courses at the till's outlet, and what they owe. */
export function useCourses(): Courses {
  const outlet = useTillOutlet();
  // An empty id means that this outlet shows no courses: nothing is followed, and reload does
  // nothing.
  const outletId = checkinNavShown(outlet) ? (outlet?.id ?? '') : '';
  // What followCourses returns goes to React as the cleanup, which runs when the outlet changes or
  // the screen closes.
  useEffect(() => (outletId ? followCourses(outletId) : undefined), [outletId]);
  const list = useSyncExternalStore(subscribeCourses, () => peekCourses(outletId));
  const { knownItemsById: items, categoriesById } = useCatalog();
  const tenant = useTillTenant();
  const entries = useOutboxValue(listOwnEntries, NO_ENTRIES);
  const locale = useLocale();
  // The clock ticks each minute, but the memo below depends on the day as text, so it is worked
  // out again only when the date turns.
  const today = businessToday(useMinuteNow(true), outletClock(outlet));
  const reminderDays = useMemberSettings(outletId || undefined)?.spp_reminder_days_before ?? 0;
  return useMemo(() => {
    const earlierPrices = list?.earlier_prices ?? [];
    // Earlier prices go in as well, since how many months a sold fee covers is looked up in the
    // course's terms for that month.
    const pending = pendingMonths(entries, { items, earlierPrices });
    // Taxes are taken for an empty cart, so an order that happens to be open doesn't change what
    // families owe.
    const taxes = taxContextForCart(emptyCart, outlet, items, tenant, categoriesById);
    const facts = { items, today, reminderDays, taxes, locale, pending, earlierPrices };
    const enrolments = list?.enrolments ?? NOBODY;
    return {
      enrolments,
      everywhere: [...enrolments, ...(list?.elsewhere ?? [])],
      groups: list?.groups ?? NO_GROUPS,
      unnamed: list?.unnamed ?? NO_FEES,
      facts,
      isKnown: list !== undefined,
      reminded: list?.reminded ?? {},
      payers: payersOf(enrolments, facts),
      reload: () => void (outletId && refreshCourses(outletId)),
    };
  }, [list, items, categoriesById, entries, today, locale, outlet, tenant, outletId, reminderDays]);
}
