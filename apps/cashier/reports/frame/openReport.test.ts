/*
 * Opens a report for random periods, then reads the month and the days back through their hooks as
 * of a later day. The choices live in module stores, so each run overwrites the one before.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import {
  monthPeriod,
  type PeriodName,
  periodAsOf,
  pickedPeriod,
} from '@meradin/domain/schedule/reportPeriod';
import { act, renderHook } from '@testing-library/react';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { openReport, useReportDays, useReportMonth } from './openReport';

const aDay = fc.nat(400).map((days) => addDays('2026-11-20', days));
const aName = fc.constantFrom<PeriodName>('today', 'yesterday', 'week', '7', '30', 'month', 'lastMonth');

test('whatever days somebody has looked at, a month is told as far as it has come', () => {
  fc.assert(
    fc.property(
      ...([aDay, fc.oneof(aName, fc.tuple(fc.nat(20), fc.nat(20))), fc.nat(40)] as const),
      (day, chosen, later) => {
        // A pair such as [3, 2] picks the days from five to two days before `day`.
        const period =
          typeof chosen === 'string'
            ? periodAsOf(chosen, day)
            : pickedPeriod(addDays(day, -chosen[0] - chosen[1]), addDays(day, -chosen[1]), day);
        act(() => openReport('itemMargin', period));
        const today = addDays(day, later);
        const month = renderHook(() => useReportMonth('tax', today)).result.current;
        // `from` is taken from the result, so this checks how far the month reaches, not which
        // month it is.
        expect(month).toEqual({ ...monthPeriod(month.from, today), preset: month.preset });
        expect(renderHook(() => useReportDays(today)).result.current).toEqual(periodAsOf(period, today));
      },
    ),
    { numRuns: 60 },
  );
});
