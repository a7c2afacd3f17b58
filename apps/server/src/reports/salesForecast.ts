import { addAmounts } from '@meradin/domain/money/amounts';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { SalesForecast, SalesForecastQuery } from '@meradin/wire/reports/salesForecast';
import { resource } from '../core/resource.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { moneyInBy } from './moneyIn.ts';
import { outletsOf } from './salesReports.ts';

const WEEK = 7;
const LOOKS_BACK = 8 * WEEK;
/** One good Saturday says nothing about the next. */
const FEWEST = 3;

export const salesForecastRoutes = resource('sales_forecast', (route) => {
  route.get(
    '/v1/reports/sales-forecast',
    {
      query: SalesForecastQuery,
      answer: SalesForecast,
      who: { can: 'report.dashboard.view' },
      aside: true,
    },
    (call) => {
      const { horizon_days = 1, lookback_days = LOOKS_BACK, outlet_id } = call.query;
      const outlets = outletsOf(call, outlet_id);
      if (outlets.length === 0) return { days: [] };
      const today = businessDate(outlets[0], call.now);
      const span = { from: addDays(today, -lookback_days), to: today };
      // Each by itself: the weeks before a later one opened say nothing about all of them.
      const moneyOf = outlets.map((outlet) => moneyInBy(call.db, { ...span, outlets: [outlet] }, 'day'));
      const past = [...new Set(moneyOf.flatMap(daysWithMoney))].filter((day) => day < today);
      const days = Array.from({ length: horizon_days }, (_, ahead) => addDays(today, ahead));
      return {
        days: days.flatMap((date) => {
          const usual = moneyOf.map((money) => middleOfWeekday(money, date, past));
          const expected = moneyOf.map((money, at) => Math.max(usual[at] ?? 0, money.get(date) ?? 0));
          return usual.every((each) => each === null) ? [] : { date, expected_minor: addAmounts(expected) };
        }),
      };
    },
  );
});

const daysWithMoney = (money: ReadonlyMap<string, number>): string[] =>
  [...money].flatMap(([day, amount]) => (amount > 0 ? day : []));

/**
 * Of the same weekdays on which anything came in: a single feast or flood changes nothing. Whoever was closed while
 * others sold took in nothing on that day, once they had opened.
 */
function middleOfWeekday(
  money: ReadonlyMap<string, number>,
  date: string,
  past: readonly string[],
): number | null {
  const weekday = (day: string) => new Date(day).getUTCDay();
  const [opened = date] = daysWithMoney(money).sort();
  const amounts = past
    .filter((day) => day >= opened && weekday(day) === weekday(date))
    .map((day) => Math.max(0, money.get(day) ?? 0))
    .sort((a, b) => a - b);
  if (amounts.length < FEWEST) return null;
  const half = amounts.length / 2;
  return Math.round((amounts[Math.ceil(half) - 1]! + amounts[Math.floor(half)]!) / 2);
}
