/*
 * Offers two starting days for a membership in the cart, today or the day after the running one
 * ends, and writes the choice to the line. It draws nothing when there is no running end day or
 * that day has passed.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { changeCart } from '../../cart/cartStore';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import type { CartLine } from '../../order/cartLine';
import type { SoldMembership } from '../../order/serviceLine';
import { memberDay } from '../members/memberDay';
import { LapsingNote } from './MemberLineNote';
import { useLineDates } from './useLineDates';

/** Whoever has something that still runs says whether the new one waits for its end. */
export function BeginsChoice({ line }: { line: CartLine }) {
  const t = useT();
  const locale = useLocale();
  const dates = useLineDates(line);
  if (!dates?.from || dates.from < dates.today) return null;
  // Order matters in the spread: the defaults fill gaps, the line's own owner and number override
  // them, and claim is cleared last because its dates belonged to the former choice.
  const choose = (begins: NonNullable<SoldMembership['begins']>) =>
    changeCart((cart) => ({
      ...cart,
      order: cart.order.map((each) =>
        each.id === line.id
          ? { ...each, member: { beneficiary: null, memberNo: null, ...each.member, claim: null, begins } }
          : each,
      ),
    }));
  return (
    <>
      <SegmentedTabs
        segments={[
          { id: 'today', label: t('mbr.line.fromToday') },
          { id: 'after', label: t('mbr.line.fromDay', { date: memberDay(addDays(dates.from, 1), locale) }) },
        ]}
        value={dates.startsOn === dates.today ? 'today' : 'after'}
        onChange={choose}
      />
      <LapsingNote dates={dates} />
    </>
  );
}
