/*
 * Puts a matter into words for its row: a title from its kind and a second line of names, items,
 * dates and sums. Each group of matters has its own branch, and classes are what remains at the
 * end. Item names and added charges come from the catalogue, and the text does without them where
 * the item isn't known.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { askedFor } from '../../cart/useTotals';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { clockAt } from '../../kit/format/clock';
import { dayTime } from '../../kit/format/days';
import { fmtIDR } from '../../kit/format/money';
import type { Matter } from './useMatters';

/** What a matter is, and whom and what it is about. */
export function useMatterTexts(): (matter: Matter) => { title: string; about: string } {
  const t = useT();
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  // Empty parts fall away together with their comma; with none left the result is an empty string,
  // and the list draws no second line.
  const said = (...parts: readonly (string | false | null | undefined)[]) => parts.filter(Boolean).join(', ');
  return (matter) => {
    if (matter.of === 'stamp') {
      const { balance, customer_name } = matter;
      // Missing stamps are a negative balance: -3 is told as 3.
      return { title: t('matters.kind.stamps_missing', { n: -balance }), about: customer_name };
    }
    const title = t(`matters.kind.${matter.kind}`);
    if (matter.of === 'kursus') return { title, about: said(...matter.about, fmtIDR(matter.amount_minor)) };
    if (matter.of === 'member') {
      const { said_from, said_until, starts_on, ends_on } = matter;
      const days = (from: string, until: string) => `${dayLabel(from, locale)}–${dayLabel(until, locale)}`;
      // All four dates are needed to set one span against the other; with one missing, neither is
      // shown.
      const dates =
        said_from &&
        said_until &&
        starts_on &&
        ends_on &&
        t('matters.datesTpl', { said: days(said_from, said_until), is: days(starts_on, ends_on) });
      // Somebody may have come twice.
      const came = matter.kind.startsWith('checkin_') && dayTime(matter.at, locale);
      return { title, about: said(matter.customer_name, dates, came) };
    }
    if (matter.of === 'paket') {
      const item = matter.item_id ? knownItemsById.get(matter.item_id) : undefined;
      return {
        title,
        about: said(matter.customer_name, item && pickName(item, locale), matter.order_number),
      };
    }
    const { class_name, date, starts_at, names, amount_minor, class_item_id, instructor_name, kind } = matter;
    const owed = class_item_id ? knownItemsById.get(class_item_id) : undefined;
    // With the item known, its charges are added, 100,000 at 10 percent giving 110,000; otherwise
    // the bare amount is shown.
    const sum = owed ? askedFor(owed, amount_minor) : amount_minor;
    const when = `${dayLabel(date, locale)} ${clockAt(starts_at, locale)}`;
    // The instructor is named only for a conflict without names; in other cases without names this
    // is false and drops out.
    const who = names.length > 0 ? names.join(', ') : kind === 'class_conflicted' && instructor_name;
    return { title, about: said(who, class_name, when, sum > 0 && fmtIDR(sum)) };
  };
}
