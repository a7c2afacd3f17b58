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
      const days = Array.from({ length: horizon_days }, (_, ahead) => addDays(today, ahead));
      return {
        days: days.flatMap((date) => {
          const usual = moneyOf.map((money) => middleOfWeekday(money, date, today));
          const expected = moneyOf.map((money, at) => Math.max(usual[at] ?? 0, money.get(date) ?? 0));
          return usual.every((each) => each === null) ? [] : { date, expected_minor: addAmounts(expected) };
        }),
      };
    },
  );
});

/** Of the same weekdays before today on which anything came in: a single feast or flood changes nothing. */
function middleOfWeekday(money: ReadonlyMap<string, number>, date: string, today: string): number | null {
  const weekday = (day: string) => new Date(day).getUTCDay();
  const amounts = [...money]
    .filter(([day, amount]) => day < today && amount > 0 && weekday(day) === weekday(date))
    .map(([, amount]) => amount)
    .sort((a, b) => a - b);
  if (amounts.length < FEWEST) return null;
  const half = amounts.length / 2;
  return Math.round((amounts[Math.ceil(half) - 1]! + amounts[Math.floor(half)]!) / 2);
}
