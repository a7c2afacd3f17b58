/*
 * Shows the detail cards of a sales report: payments, best sellers and categories, times, people
 * and outlets, taxes and books. Each section takes the report, shapes some of its rows and passes
 * them to ranked rows or sum rows; the exported sections are what a layout places. Cards with too
 * little to compare return nothing, so a layout needn't check for that. The only state kept here
 * is whether the list of best sellers is unfolded.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { CategorySales, SalesReport } from '@meradin/wire/reports/salesReports';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR } from '../../kit/format/money';
import { formatPercent1 } from '../../kit/format/percent';
import { MutedText } from '../../kit/text/Text';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { RankedRows } from '../cards/RankedRows';
import { ReportCard } from '../cards/ReportCard';
import { SumRow } from '../cards/SumRow';
import { bestSellers } from './bestSellers';
import { HourChart } from './SalesChart';
import { paymentRows, reconcile, taxTiles, totalReceived } from './salesFigures';
import { useShownOutlet, useShownToday } from './shownOutlet';
import { fillDays, soldSince, weekdayRows } from './timeTables';

interface Part {
  report: SalesReport;
}

export function MoneySection({ report }: Part) {
  const t = useT();
  const lang = useCurrentLang();
  const { labelOf } = usePaymentMethods();
  // One method can occur several times under different names, which is why the row key below joins
  // method and name.
  const rows = paymentRows(report);
  // The 1 stands in for a total of zero, so that the shares come out as 0 % and not as a division
  // by zero. Otherwise 30,000 of 120,000 gives 25 %.
  const total = rows.reduce((sum, { amount }) => sum + amount, 0) || 1;
  return (
    <ReportCard title={t('ops.reports.payments.title')} testID="sales-money">
      {rows.length === 0 && <MutedText style={styles.none}>{t('ops.reports.payments.empty')}</MutedText>}
      <RankedRows
        rows={rows.map(({ method, name, count, amount }) => ({
          key: `${method}:${name ?? ''}`,
          name: labelOf(method, name),
          more: t('ops.reports.payments.countTpl', {
            n: fmtCount(count),
            share: formatPercent1((amount / total) * 100, lang),
          }),
          value: amount,
        }))}
      />
    </ReportCard>
  );
}

const TOP = 10;

function TopItems({ report }: Part) {
  const t = useT();
  const locale = useLocale();
  // Unfolding goes one way: once the whole list is shown the button disappears, until the card is
  // mounted anew.
  const [isWhole, setWhole] = useState(false);
  const { top_items: items } = report;
  if (items.length === 0) return null;
  // The slice comes before the rows are built, so the ranks count from the first item of the
  // report as it was delivered; nothing is sorted here. With exactly ten items there is no button,
  // as nothing is hidden.
  return (
    <ReportCard title={t('ops.reports.topItems.title')} testID="sales-top-items">
      <RankedRows numbered rows={bestSellers(isWhole ? items : items.slice(0, TOP), t, locale)} />
      {!isWhole && items.length > TOP && (
        <GhostButton onPress={() => setWhole(true)}>
          {t('ops.reports.topItems.viewAll', { n: items.length })}
        </GhostButton>
      )}
    </ReportCard>
  );
}

function Categories({ report }: Part) {
  // Rental time is recognised by its fixed id and named by the app's own translation. Any other
  // category uses its localized name, and an empty name falls through to the text for
  // "uncategorized".
  const t = useT();
  const locale = useLocale();
  return (
    <ReportCard title={t('ops.reports.category.title')} testID="sales-category">
      <RankedRows
        rows={report.by_category.map((category) => ({
          key: category.category_id,
          name:
            category.category_id === 'rental_time'
              ? t('ops.reports.category.rentalTime')
              : pickLocalized(category.name_localized, locale, category.name_id) ||
                t('ops.reports.category.uncategorized'),
          more: piecesOf(category, t),
          value: category.net_minor,
        }))}
      />
    </ReportCard>
  );
}

/** More may have come back than was sold on these days. */
function piecesOf({ qty_sold, refunded_qty = 0 }: CategorySales, t: Translate): string {
  // The sign picks the wording and the number is shown without it: 2 sold and 5 refunded make -3,
  // told as 3 that came back. A report without the refunded quantity counts it as 0.
  const left = qty_sold - refunded_qty;
  return t(left < 0 ? 'ops.reports.topItems.backTpl' : 'ops.reports.topItems.soldTpl', {
    n: fmtCount(Math.abs(left)),
  });
}

/** What sold best, and of which kind it was. */
export const MenuSection = ({ report }: Part) => (
  <>
    <TopItems report={report} />
    <Categories report={report} />
  </>
);

/** From a week on, since one Monday says nothing about Mondays. */
function Weekdays({ report, from, to }: Part & { from: string; to: string }) {
  const t = useT();
  const locale = useLocale();
  const today = useShownToday();
  // The row of today, a day that may still be running, is handed on separately; it is undefined
  // when today lies outside the period.
  const running = fillDays(report.by_day, from, to).find(({ date }) => date === today);
  const rows = weekdayRows(report.by_weekday, soldSince(report, from), to, running);
  // A single weekday with fewer than two days hides the whole card, because its average would be
  // just that one day set beside real averages.
  if (rows.some(({ days }) => days < 2)) return null;
  // Formatter and dates both use UTC, so the weekday can't shift with the device's time zone.
  // Weekday 0 becomes 4 January, a Sunday, and 3 becomes 7 January, a Wednesday.
  const name = new Intl.DateTimeFormat(locale, { weekday: 'long', timeZone: 'UTC' });
  return (
    <ReportCard title={t('ops.reports.weekday.title')} testID="sales-weekday">
      <RankedRows
        rows={rows.map(({ dow, tx, avg }) => ({
          key: String(dow),
          // 4 January 1970 was a Sunday.
          name: name.format(new Date(Date.UTC(1970, 0, 4 + dow))),
          more: t('ops.reports.trxTpl', { n: fmtCount(tx) }),
          value: avg,
        }))}
      />
    </ReportCard>
  );
}

/** When most is sold, beyond a single day: debts that are paid and money that is left here say nothing of that. */
export const TimeSection = ({ report, from, to }: Part & { from: string; to: string }) => (
  <>
    <ReportCard>
      <HourChart report={report} sumOf={({ gross }) => gross} />
    </ReportCard>
    <Weekdays report={report} from={from} to={to} />
  </>
);

/**
 * The fields that rows of outlets, cashiers and waitresses have in common. Names differ from row
 * type to row type, so they are read through nameOf.
 */
interface Taking {
  tx_count: number;
  refund_minor: number;
  net_minor: number;
}

/** Whom or where the money came from; one alone is no news. */
function Takings<Row extends Taking>(props: {
  titleKey: 'ops.reports.cashier.title' | 'ops.reports.waitress.title' | 'ops.reports.outlet.title';
  rows: readonly Row[];
  /**
   * An empty result is allowed: the row then shows the text for somebody without a name.
   */
  nameOf: (row: Row) => string;
}) {
  // The row key is the position, since the shared fields hold no id. A refund is mentioned only
  // when it isn't zero.
  const t = useT();
  if (props.rows.length < 2) return null;
  return (
    <ReportCard title={t(props.titleKey)}>
      <RankedRows
        rows={props.rows.map((row, index) => ({
          key: String(index),
          name: props.nameOf(row) || t('ops.reports.cashier.unnamed'),
          more: row.refund_minor
            ? t('ops.reports.trxRefundTpl', {
                n: fmtCount(row.tx_count),
                refund: fmtIDR(row.refund_minor),
              })
            : t('ops.reports.trxTpl', { n: fmtCount(row.tx_count) }),
          value: row.net_minor,
        }))}
      />
    </ReportCard>
  );
}

/**
 * Each of the three lists is judged by itself: a shop with one outlet and two cashiers shows only
 * the cashiers.
 */
export const TeamSection = ({ report }: Part) => (
  <>
    <Takings titleKey="ops.reports.outlet.title" rows={report.by_outlet} nameOf={({ name }) => name} />
    <Takings
      titleKey="ops.reports.cashier.title"
      rows={report.by_cashier}
      nameOf={({ display_name }) => display_name}
    />
    <Takings
      titleKey="ops.reports.waitress.title"
      rows={report.by_waitress}
      nameOf={({ waiter_name }) => waiter_name}
    />
  </>
);

export function BooksSection({ report }: Part) {
  const t = useT();
  // While no outlet is known this is undefined, and the flag for taxTiles below is then false.
  const vertical = useShownOutlet()?.vertical;
  const taxes = taxTiles(report.taxes, vertical === 'retail' || vertical === 'service');
  // The lines from reconcile come first and the total received closes them. The total is read from
  // the summary and not added up from the lines, so a change in reconcile doesn't alter it.
  return (
    <>
      <ReportCard title={t('ops.reports.tax.title')} testID="sales-taxes">
        <View>
          {taxes.map(({ key, amount }) => (
            <SumRow key={key} label={t(`ops.reports.tax.${key}`)} amount={amount} />
          ))}
        </View>
      </ReportCard>
      <ReportCard title={t('ops.reports.books.title')} testID="sales-books">
        <View>
          {reconcile(report).map(([textKey, amount]) => (
            <SumRow key={textKey} label={t(textKey)} amount={amount} />
          ))}
          <SumRow isTotal label={t('ops.reports.kpi.received')} amount={totalReceived(report.summary)} />
        </View>
      </ReportCard>
    </>
  );
}

const styles = StyleSheet.create({ none: { fontSize: 14, lineHeight: 20 } });
