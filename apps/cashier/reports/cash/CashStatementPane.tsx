/*
 * Shows the cash of each shift as a table, with a summary of the period above its rows.
 * useDaysReport supplies the answer, the tools and the chosen outlet and period; the columns turn
 * rows into cells, and linesOf turns the totals of the answer into the lines of the summary. Cash
 * that goes out is negated on its way to the screen, in the cells and in the summary alike. An
 * amount that is missing from the answer is shown as a mask and not as zero, so that a blind count
 * stays blind.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { CashStatement, CashStatementRow } from '@meradin/wire/reports/cashReports';
import { fetchCashStatement } from '../../api/reports/cashReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { BLIND_MASK_PRINT, maskCash } from '../../shift/cashCount';
import type { Column } from '../frame/columns';
import { ReportSum, type SumLine, SumNote } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';
import { openZHistory } from '../shifts/openZHistory';

type Row = CashStatementRow;

/** The answer lacks what somebody who counts blind must not know. */
const orMask = (amount: number | undefined) => amount ?? BLIND_MASK_PRINT;

/**
 * Money that comes in keeps its sign and money that goes out is negated here, so the answer must
 * hold outflows as positive amounts: a drop of 300,000 shows as -300,000.
 */
const columns: readonly Column<Row>[] = [
  {
    label: 'reports.cs.col.opened',
    kind: 'time',
    of: ({ opened_at }) => opened_at,
    // The time is told by the offset of the row itself, as shifts from several outlets can stand
    // in one table.
    offsetOf: (row) => row.utc_offset_min,
  },
  { label: 'reports.cs.col.outlet', kind: 'text', of: (row) => row.outlet_name, onlyInFile: true },
  { label: 'reports.cs.col.cashier', kind: 'text', of: (row) => row.cashier_name, onlyInFile: true },
  {
    label: 'reports.cs.col.float',
    kind: 'money',
    // Has no total, and neither have the expected and the counted cash: the same notes can lie in
    // the float of one shift after another, so adding them would count them again.
    of: (row) => row.opening_float_minor,
    yields: 5,
    tellsZero: true,
  },
  {
    label: 'reports.cs.col.cashSales',
    kind: 'money',
    // Zero is a real amount and stays; only null or undefined gives way to the mask.
    of: (row) => orMask(row.cash_sales_minor),
    yields: 3,
    hasTotal: true,
  },
  {
    label: 'reports.cs.col.payIn',
    kind: 'money',
    of: (row) => row.pay_ins_minor,
    yields: 10,
    hasTotal: true,
  },
  { label: 'reports.cs.col.drop', kind: 'money', of: (row) => -row.drops_minor, yields: 9, hasTotal: true },
  {
    label: 'reports.cs.col.payOut',
    kind: 'money',
    of: (row) => -row.pay_outs_minor,
    yields: 7,
    hasTotal: true,
  },
  {
    label: 'reports.cs.col.refund',
    kind: 'money',
    of: (row) => -row.cash_refunds_minor,
    yields: 8,
    hasTotal: true,
  },
  {
    label: 'reports.cs.col.expense',
    kind: 'money',
    of: (row) => -row.cash_expenses_minor,
    yields: 6,
    hasTotal: true,
  },
  {
    label: 'reports.cs.col.dpReturned',
    kind: 'money',
    of: (row) => -row.dp_returned_cash_minor,
    yields: 11,
    hasTotal: true,
  },
  {
    label: 'reports.cs.col.expected',
    kind: 'money',
    of: (row) => orMask(row.expected_close_minor),
    yields: 2,
    tellsZero: true,
  },
  {
    label: 'reports.cs.col.counted',
    kind: 'money',
    of: (row) => row.counted_close_minor,
    yields: 4,
    tellsZero: true,
  },
  {
    label: 'reports.cs.col.variance',
    kind: 'money',
    of: (row) => row.variance_minor,
    hasTotal: true,
    tellsZero: true,
    // Too much cash is as amiss as too little. A shift without a variance, such as one whose
    // variance is withheld, counts as 0 here and isn't marked.
    isAmiss: (row) => (row.variance_minor ?? 0) !== 0,
  },
];

const isEmpty = ({ rows }: CashStatement) => rows.length === 0;

/** Where the cash of each shift came from, and what it went for. */
export function CashStatementPane() {
  const t = useT();
  const locale = useLocale();
  const { load, tools, file, outletId, period } = useDaysReport({
    id: 'cashStatement',
    fetch: fetchCashStatement,
    isEmpty,
  });
  const { data } = load;
  // Closed shifts whose expected cash, when derived again, no longer equals the one on record. An
  // open shift is left out, and so is one where both amounts are undefined, since those are equal.
  // Each one found becomes a note that leads to the history of its day.
  const changed = data?.rows.filter(
    (row) => row.derived_expected_close_minor !== row.expected_close_minor && !row.is_open,
  );
  // The outlet is named only while no single outlet is chosen, since otherwise it would be the
  // same in every row. Parts that are false or empty drop out before the join, so no separator is
  // left hanging.
  const noteOf = (row: Row) =>
    [
      row.cashier_name,
      !outletId && row.outlet_name,
      row.is_open && t('reports.cs.open'),
      row.auto_closed && t('reports.cs.autoClosed'),
    ]
      .filter(Boolean)
      .join(' · ');
  return (
    <TablePane
      id="cashStatement"
      load={load}
      tools={tools}
      empty={t('reports.cs.none')}
      rows={data?.rows ?? []}
      columns={columns}
      keyOf={({ shift_id }) => shift_id}
      noteOf={noteOf}
      lead={{
        label: 'reports.cs.seeShift',
        // An open shift gets no link to the history of closed ones.
        has: ({ is_open }) => !is_open,
        // The history opens on that one day, with the same date as both ends of the range.
        open: ({ business_date }) =>
          openZHistory({ preset: 'custom', from: business_date, to: business_date }),
      }}
      file={file}
      sum={
        data && (
          <ReportSum
            label={t('reports.term.variance.name')}
            term="variance"
            value={data.total_variance_minor ?? t('reports.cs.notCounted')}
            lines={linesOf(data, t)}
          >
            {changed?.map((row) => (
              <SumNote
                key={row.shift_id}
                title={t('reports.cs.changedTpl', {
                  day: new Intl.DateTimeFormat(locale, {
                    day: 'numeric',
                    month: 'short',
                    timeZone: 'UTC',
                  }).format(new Date(row.business_date)),
                  name: row.cashier_name,
                })}
                text={t('reports.cs.driftCellTpl', {
                  derived: fmtIDR(row.derived_expected_close_minor ?? 0),
                })}
                onPress={() =>
                  openZHistory({
                    ...period,
                    preset: 'custom',
                    from: row.business_date,
                    to: row.business_date,
                  })
                }
              />
            ))}
          </ReportSum>
        )
      }
    />
  );
}

/**
 * What the drawers had last. Those of several evenings don't add up: the money of each lies in the float of the next.
 */
function inDrawers(rows: readonly Row[]): number | undefined {
  // The latest shift comes first.
  const last = new Map([...rows].reverse().map((row) => [row.outlet_name, row]));
  // What was counted goes before what was expected, which stands in for a shift that has no count.
  // The map holds one row per outlet name: going from the oldest to the latest, each later shift
  // overwrites the one before. If an outlet had 200,000 and then 300,000, and another had 100,000,
  // the amounts are 300,000 and 100,000.
  const amounts = [...last.values()].map((row) => row.counted_close_minor ?? row.expected_close_minor);
  // One unknown drawer makes the whole sum unknown, as a sum without it would pass for complete.
  // The cast holds because undefined is ruled out just before.
  return amounts.includes(undefined) ? undefined : addAmounts(amounts as number[]);
}

function linesOf(data: CashStatement, t: ReturnType<typeof useT>): SumLine[] {
  // Each key is also the end of a column's label, so the summary and the table use the same words.
  // Signs follow the columns.
  const moves: [key: string, amount: number | undefined][] = [
    ['cashSales', data.total_cash_sales_minor],
    ['payIn', data.total_pay_ins_minor],
    ['drop', -data.total_drops_minor],
    ['payOut', -data.total_pay_outs_minor],
    ['refund', -data.total_cash_refunds_minor],
    ['expense', -data.total_cash_expenses_minor],
    ['dpReturned', -data.total_dp_returned_cash_minor],
  ];
  // Moves of zero are dropped; a negated zero is -0, which equals 0 and goes too. An undefined
  // amount passes the filter and is shown masked, so a reader learns that something is withheld.
  // The line for the drawers stays even at zero.
  return [
    ...moves
      .filter(([, amount]) => amount !== 0)
      .map(([key, amount]) => ({ label: t(`reports.cs.col.${key}`), value: amount ?? maskCash(true, '') })),
    { label: t('reports.cs.inDrawer'), value: inDrawers(data.rows) ?? maskCash(true, ''), isTotal: true },
  ];
}
