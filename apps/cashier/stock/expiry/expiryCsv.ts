import { csvDecimal, toCsv } from '@meradin/domain/text/csv';
import type { ExpiryRow } from '@meradin/wire/stock/inventory';
import { type AppLang, langToLocale } from '../../i18n/lang';
import type { Translate } from '../../i18n/translate';

/** Undefined where the cost of a batch isn't known: the sum would seem to be all. */
export function totalExposure(rows: readonly ExpiryRow[]): number | undefined {
  const values = rows.flatMap(({ value_minor }) => value_minor ?? []);
  return values.length === rows.length ? values.reduce((sum, value) => sum + value, 0) : undefined;
}

const COLUMNS = ['item', 'sku', 'batch', 'date', 'left', 'value', 'days'] as const;

/** For a spreadsheet; the last line is the sum. */
export const expiryCsv = (rows: readonly ExpiryRow[], t: Translate, lang: AppLang): string =>
  toCsv(
    COLUMNS.map((column) => t(`expiry.column.${column}`)),
    [
      ...rows.map((row) => [
        ...[row.item_name, row.sku, row.batch_code, row.expiry_date],
        ...[csvDecimal(Number(row.available_qty), langToLocale(lang)), row.value_minor, row.days_to_expiry],
      ]),
      [t('expiry.total'), '', '', '', '', totalExposure(rows), ''],
    ],
  );
