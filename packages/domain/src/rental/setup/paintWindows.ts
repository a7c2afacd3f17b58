import { rentalGroupWindows } from '../clock/joinWindows.ts';
import { holdsMinute, priceRow, stretchesOf, windowsOfRows } from '../clock/priceRow.ts';
import { isRegular } from '../clock/priceWindow.ts';
import { rentalClockInRange, rentalDayInMask } from '../clock/rentalClock.ts';
import { RentalPriceError, type RentalPriceWindow } from '../types.ts';
import { EVERY_DAY, win } from './templateWindow.ts';

/** What a stroke over the week paints: a tariff by its name, or closed time. */
export type RentalBrush = { name: string } | { closed: true };

const WEEKDAY_ROWS = [0, 1, 2, 3, 4, 5, 6];
/** The row below Sunday. */
const HOLIDAY_ROW = 7;

const closedTime = { ...win('Tutup', EVERY_DAY, 0, 0, 0), kind: 'closed' };

/**
 * Gives a range of hours on some rows of the week to one tariff. Rows are weekdays from 0 for Monday, and 7
 * for holidays; a range whose end isn't after its start runs past midnight.
 */
export function rentalPaintWindows(
  windows: readonly RentalPriceWindow[],
  rows: readonly number[],
  fromMin: number,
  toMin: number,
  brush: RentalBrush,
): { windows: RentalPriceWindow[] } {
  const tariff = windows.filter((window) =>
    'name' in brush ? window.name === brush.name : window.kind === 'closed',
  );
  const [model = 'name' in brush ? null : closedTime] = tariff;
  if (!model) throw new RentalPriceError('rental_config_invalid');
  // A tariff that has only weekdays so far can be painted on holidays, and the other way round.
  const onWeekdays = tariff.find(isRegular) ?? { ...model, is_holiday: false, is_holiday_eve: false };
  const onHolidays = tariff.find((window) => window.is_holiday) ?? {
    ...model,
    days: EVERY_DAY,
    is_holiday: true,
    is_holiday_eve: false,
  };

  const paintedRow = (
    row: number,
    isOnRow: (window: RentalPriceWindow) => boolean,
    paint: RentalPriceWindow,
  ) => {
    const ofRow = windows.filter(isOnRow);
    return priceRow((minute) =>
      rows.includes(row) && rentalClockInRange(fromMin, toMin, minute)
        ? paint
        : ofRow.find((window) => holdsMinute(window, minute)),
    );
  };
  const weekdays = WEEKDAY_ROWS.map((row) =>
    paintedRow(row, (window) => isRegular(window) && rentalDayInMask(window.days, row), onWeekdays),
  );
  const holidays = paintedRow(HOLIDAY_ROW, (window) => window.is_holiday, onHolidays);

  const painted = [...new Set([...windows, onWeekdays, onHolidays])].flatMap((window) => {
    if (isRegular(window)) return windowsOfRows(window, weekdays);
    return window.is_holiday ? stretchesOf(window, holidays) : window;
  });
  return { windows: rentalGroupWindows(painted, { days: true }).map((group) => group.window) };
}
