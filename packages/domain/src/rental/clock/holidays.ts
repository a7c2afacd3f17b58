import type { RentalHoliday } from '../config.ts';

export interface RentalNationalHoliday {
  date: string;
  /** A public holiday, or a day of joint leave around one. */
  source: 'national' | 'cuti_bersama';
  name: string;
}

const holiday = (date: string, name: string): RentalNationalHoliday => ({ date, source: 'national', name });
const leave = (date: string, name: string): RentalNationalHoliday => ({ date, source: 'cuti_bersama', name });

/** As the government decrees them each year; some names follow the moon, so no rule can make them. */
export const RENTAL_NATIONAL_HOLIDAYS: Readonly<Record<number, readonly RentalNationalHoliday[]>> = {
  2026: [
    holiday('2026-01-01', 'Tahun Baru 2026 Masehi'),
    holiday('2026-01-16', 'Isra Mikraj Nabi Muhammad SAW'),
    leave('2026-02-16', 'Cuti bersama Tahun Baru Imlek'),
    holiday('2026-02-17', 'Tahun Baru Imlek 2577 Kongzili'),
    leave('2026-03-18', 'Cuti bersama Hari Suci Nyepi'),
    holiday('2026-03-19', 'Hari Suci Nyepi (Tahun Baru Saka 1948)'),
    leave('2026-03-20', 'Cuti bersama Idulfitri'),
    holiday('2026-03-21', 'Idulfitri 1447 H'),
    holiday('2026-03-22', 'Idulfitri 1447 H'),
    leave('2026-03-23', 'Cuti bersama Idulfitri'),
    leave('2026-03-24', 'Cuti bersama Idulfitri'),
    holiday('2026-04-03', 'Wafat Yesus Kristus'),
    holiday('2026-04-05', 'Kebangkitan Yesus Kristus (Paskah)'),
    holiday('2026-05-01', 'Hari Buruh Internasional'),
    holiday('2026-05-14', 'Kenaikan Yesus Kristus'),
    leave('2026-05-15', 'Cuti bersama Kenaikan Yesus Kristus'),
    holiday('2026-05-27', 'Iduladha 1447 H'),
    leave('2026-05-28', 'Cuti bersama Iduladha'),
    holiday('2026-05-31', 'Hari Raya Waisak 2570 BE'),
    holiday('2026-06-01', 'Hari Lahir Pancasila'),
    holiday('2026-06-16', '1 Muharam Tahun Baru Islam 1448 H'),
    holiday('2026-08-17', 'Proklamasi Kemerdekaan'),
    holiday('2026-08-25', 'Maulid Nabi Muhammad SAW'),
    leave('2026-12-24', 'Cuti bersama Kelahiran Yesus Kristus'),
    holiday('2026-12-25', 'Kelahiran Yesus Kristus (Natal)'),
  ],
};

const EVERY_YEAR = [
  ['01-01', 'Tahun Baru Masehi'],
  ['05-01', 'Hari Buruh Internasional'],
  ['06-01', 'Hari Lahir Pancasila'],
  ['08-17', 'Proklamasi Kemerdekaan'],
  ['12-25', 'Kelahiran Yesus Kristus (Natal)'],
] as const;

/** What is known of a year: all that was decreed, or before that the dates which no moon moves. */
export const rentalHolidaysOf = (year: number): readonly RentalNationalHoliday[] =>
  RENTAL_NATIONAL_HOLIDAYS[year] ?? EVERY_YEAR.map(([day, name]) => holiday(`${year}-${day}`, name));

/** The national holidays that the business doesn't list yet, unconfirmed so that no price changes by itself. */
export function rentalHolidayProposals(
  holidays: readonly Pick<RentalHoliday, 'date' | 'outlet_id'>[],
  year: number,
  newId: () => string,
): RentalHoliday[] {
  const known = new Set(holidays.filter((row) => row.outlet_id == null).map((row) => row.date));
  return (RENTAL_NATIONAL_HOLIDAYS[year] ?? [])
    .filter(({ date }) => !known.has(date))
    .map(({ date, name, source }) => ({
      id: newId(),
      outlet_id: null,
      date,
      name,
      source,
      confirmed_at: null,
    }));
}
