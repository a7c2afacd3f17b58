/*
 * Puts the rental reports into one workbook, with the same span for each sheet. Every report is
 * built by the function that also serves its own route, and a set of columns then turns its rows
 * into a table. Sheet names, headings and fixed words pass through the word list for the chosen
 * locale, while names, units and reasons stay as they were entered. Only rows go in: totals that a
 * report has beside them are left out.
 */
import { outletClock } from '@meradin/domain/schedule/businessDay';
import type { Db } from '../../core/store/store.ts';
import { tableOf } from '../salesTables.ts';
import type { SalesSpan } from '../soldWithin.ts';
import { type TableLocale, type TableWord, tableWord } from '../tableWords.ts';
import { workbook } from '../workbook.ts';
import { rentalBookingReport, rentalChangeReport } from './bookings.ts';
import { rentalPrepaidReport } from './prepaid.ts';
import { rentalStaffReport } from './staff.ts';
import { rentalTaxReport, rentalUnitReport } from './units.ts';

/**
 * From a booking's status to the word shown for it; the word is still translated.
 */
const STATUS = {
  booked: 'Ditunggu',
  seated: 'Sudah datang',
  completed: 'Selesai',
  cancelled: 'Batal',
  no_show: 'Tidak datang',
} as const;
/**
 * Has no entry for a pause, which the sheet of changes has to tell apart by itself.
 */
const CHANGE = {
  corrected: 'Waktu dikoreksi',
  voided: 'Dibatalkan',
  player_voided: 'Pemain dibatalkan',
} as const;

/** All parts of the report on rented hours, a sheet each. */
export function rentalWorkbook(db: Db, span: SalesSpan, now: number, locale?: TableLocale) {
  // Minutes ahead of UTC for each outlet, as one span may cover several time zones.
  const clocks = new Map(span.outlets.map((outlet) => [outlet.id, outletClock(outlet).utcOffsetMin]));
  // Shifts the moment and then reads it as UTC, which gives the outlet's own time: 12:00Z at 420
  // minutes becomes 19:00 of that day. Seconds are cut off. The outlet must be one of the span.
  const wall = (at: string, outletId: string) =>
    new Date(Date.parse(at) + clocks.get(outletId)! * 60_000).toISOString().slice(0, 16).replace('T', ' ');
  const say = (word: TableWord) => tableWord(word, locale);
  // The type of the rows is taken from the report, so a column can only read fields that its rows
  // have.
  const sheet = <Row>(
    name: TableWord,
    rows: readonly Row[],
    columns: Parameters<typeof tableOf<Row>>[1],
  ) => ({
    name: say(name),
    table: tableOf(rows, columns, locale),
  });
  return workbook([
    sheet('Unit', rentalUnitReport(db, span, now).rows, {
      Unit: (row) => row.label,
      Jenis: (row) => row.category ?? '',
      Kelas: (row) => row.kelas ?? '',
      Sewa: (row) => row.sessions,
      Menit: (row) => row.minutes_played,
      'Waktu sewa': (row) => row.time_net_minor,
      Diskon: (row) => row.rental_discount_minor,
      Lainnya: (row) => row.other_net_minor,
    }),
    sheet('Kasir', rentalStaffReport(db, span).rows, {
      Kasir: (row) => row.name,
      Sewa: (row) => row.sessions_started,
      Menit: (row) => row.minutes,
      'Menit lewat paket': (row) => row.overtime_minutes,
      'Koreksi waktu': (row) => row.corrections,
      Dibatalkan: (row) => row.voids,
    }),
    sheet('Pajak', rentalTaxReport(db, span).rows, {
      // A row without a category is named by its source: a kept deposit, or else hours paid ahead.
      Jenis: (row) => row.category || say(row.source === 'kept' ? 'DP hangus' : 'Prabayar'),
      'Waktu main': (row) => row.play_minor,
      'Minimum belanja': (row) => row.min_spend_minor,
      'Tarif pajak': (row) => (row.rate_bp === null ? '' : `${row.rate_bp / 100}%`),
      Pajak: (row) => row.tax_minor,
    }),
    sheet('Prabayar', rentalPrepaidReport(db, span, now).lots, {
      // Just the lots that are still open at `now`, whatever the days of the span.
      Pelanggan: (row) => row.customer_name,
      Paket: (row) => row.product,
      'Berlaku sampai': (row) => row.last_day ?? '',
      'Sisa menit': (row) => row.minutes_left,
      Nilai: (row) => row.value_left_minor,
    }),
    sheet('Booking', rentalBookingReport(db, span).rows, {
      // Each row by the clock of its own outlet.
      Waktu: (row) => wall(row.reserved_for, row.outlet_id),
      Unit: (row) => row.unit,
      Pelanggan: (row) => row.contact_name,
      Status: (row) => say(STATUS[row.status]),
      DP: (row) => row.paid_minor,
    }),
    sheet('Perlu dicek', rentalChangeReport(db, span).rows, {
      Diubah: (row) => wall(row.changed_at, row.outlet_id),
      Unit: (row) => row.unit,
      Mulai: (row) => wall(row.started_at, row.outlet_id),
      // A pause arrives with `corrected` as its change, so its minutes have to be looked at first,
      // or it would be shown as a correction.
      Kejadian: (row) => say(row.paused_minutes === undefined ? CHANGE[row.change] : 'Dijeda'),
      // Blank for other changes, which have no length.
      Menit: (row) => row.paused_minutes ?? '',
      Oleh: (row) => row.name,
      Alasan: (row) => row.reason,
    }),
  ]);
}
